#include "AppStateViewModel.h"
#include "Awaiting.h"
#include "Clock.h"
#include "TestService.h"
#include "ViewTest.h"

#include <QClipboard>
#include <QDesktopServices>
#include <QGuiApplication>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QUrlQuery>

namespace {

/// A base class, so that these objects exist longer than the views in `ViewTest`.
struct Program {
    TestService service;
    AppStateViewModel app;
};

/// Replaces the person's web browser.
class Browser : public QObject {
    Q_OBJECT
public:
    Browser() { QDesktopServices::setUrlHandler("https", this, "open"); }
    ~Browser() override { QDesktopServices::unsetUrlHandler("https"); }
    Q_INVOKABLE void open(const QUrl& address) { page = address; }

    void comeBack(const QString& token) {
        const QUrlQuery query(page);
        QUrl target(query.queryItemValue("redirect_uri"));
        target.setQuery("state=" + query.queryItemValue("state") + "&token=" + token);
        auto* reply = network.get(QNetworkRequest(target));
        connect(reply, &QNetworkReply::finished, reply, &QObject::deleteLater);
    }

    QUrl page;

private:
    QNetworkAccessManager network;
};

class Welcome : protected Program, public ViewTest {
protected:
    void open() {
        showFile(QUrl("qrc:/qt/qml/Vyn/WelcomeView.qml"),
                 {{"model", QVariant::fromValue(&app)}, {"focus", true}});
    }
    void signIn(const QString& name) {
        const auto email = name + "@example.com";
        await(app.requestCode(email));
        await(app.verify(email, service.code(email)));
    }
    /// Opens the step that asks for the code.
    void requestCode() {
        open();
        press(Qt::Key_Return);
        type("nora@example.com");
        press(Qt::Key_Return);
        EVENTUALLY(focusName() == "Six-digit code");
    }
    QString typed() const { return focused()->property("text").toString(); }
};

} // namespace

TEST_F(Welcome, SignsInWithACodeByKeyboardOnly) {
    open();
    EVENTUALLY(named("Scan to log in"));
    press(Qt::Key_Return);
    EXPECT_EQ(focusName(), "Email address");
    press(Qt::Key_Return);
    EXPECT_FALSE(app.busy.value());

    type(" nora@example.com ");
    press(Qt::Key_Return);
    EVENTUALLY(focusName() == "Six-digit code");
    EXPECT_TRUE(named("Enter the six-digit code sent to"));

    type(service.code("nora@example.com"));
    EXPECT_FALSE(app.busy.value());
    press(Qt::Key_Return);
    EVENTUALLY(app.signedIn.value());
}

TEST_F(Welcome, KeepsOnlyTheDigitsOfACode) {
    requestCode();
    struct {
        const char* pasted;
        const char* kept;
    } const cases[] = {{"12 34-56", "123456"}, {"Code: 1234567", "123456"}, {"１٢½3", "123"}, {"none", ""}};
    for (const auto& [pasted, kept] : cases) {
        QGuiApplication::clipboard()->setText(pasted);
        press(Qt::Key_A, Qt::ControlModifier);
        press(Qt::Key_V, Qt::ControlModifier);
        EXPECT_EQ(typed(), kept) << pasted;
    }
}

TEST_F(Welcome, MovesTheFocusBackToAWrongCode) {
    requestCode();
    type("000000");
    click(named("Sign in"));
    const QString message = "Invalid or expired code. Try again or request another code.";
    EVENTUALLY(named(message));
    EXPECT_EQ(focusName(), "Six-digit code");
    // Typing replaces the wrong code.
    type("12");
    EXPECT_FALSE(named(message));
    EXPECT_EQ(typed(), "12");

    click(named("Resend code"));
    EVENTUALLY(focusName() == "Six-digit code" && typed().isEmpty());
    click(named("Change email"));
    EXPECT_EQ(focusName(), "Email address");
    EXPECT_EQ(typed(), "nora@example.com");
    press(Qt::Key_Escape);
    EVENTUALLY(named("Scan to log in"));
}

TEST_F(Welcome, SignsInWithAPhone) {
    ManualClock clock;
    const auto answer = [&](const QString& status) {
        EVENTUALLY(named("Scan to log in"));
        auto& login = service.world.logins.edit(service.world.logins.begin()->first);
        login.status = status;
        login.account = service.id("nora");
        clock.advance(2s);
    };
    open();
    answer("denied");
    EVENTUALLY(named("Sign-in declined"));
    service.world.logins.remove(service.world.logins.begin()->first);
    press(Qt::Key_Return);
    answer("authorized");
    EXPECT_EQ(focusName(), "Other options");
    EVENTUALLY(app.signedIn.value());
}

TEST_F(Welcome, SignsInWithTheBrowserAfterACancelledAttempt) {
    Browser browser;
    open();
    press(Qt::Key_Return);
    click(named("Continue in browser"));
    EVENTUALLY(browser.page.isValid());
    EXPECT_TRUE(named("Continue in your browser"));
    press(Qt::Key_Escape);
    EVENTUALLY(named("Send code"));
    EXPECT_EQ(app.error.value(), QString());

    browser.page.clear();
    click(named("Continue in browser"));
    EVENTUALLY(browser.page.isValid());
    browser.comeBack(service.signIn("nora").accessToken);
    EVENTUALLY(app.signedIn.value());
}

TEST_F(Welcome, ABrowserTimeoutDoesNotMarkTheEmailAddressAsWrong) {
    ManualClock clock;
    Browser browser;
    open();
    press(Qt::Key_Return);
    click(named("Continue in browser"));
    EVENTUALLY(browser.page.isValid());
    clock.advance(300s);
    EVENTUALLY(!app.error.value().isEmpty() && named(app.error));
    EXPECT_EQ(focusName(), "Email address");
    EXPECT_FALSE(focused()->property("wrong").toBool());
}

TEST_F(Welcome, OffersTheSavedAccounts) {
    signIn("nora");
    signIn("hana");
    signIn("paul");
    await(app.signOut());
    open();
    EXPECT_EQ(focusName(), "Nora");
    press(Qt::Key_Down);
    press(Qt::Key_Down);
    EXPECT_EQ(focusName(), "Add another account");
    press(Qt::Key_Return);
    EVENTUALLY(named("Scan to log in"));
    press(Qt::Key_Return);
    EXPECT_EQ(focusName(), "Email address");
    press(Qt::Key_Escape);
    press(Qt::Key_Escape);
    EXPECT_TRUE(named("Choose an account"));
    press(Qt::Key_Down);
    press(Qt::Key_Return);
    EVENTUALLY(app.signedIn.value());
    EXPECT_EQ(app.account()->username, "hana");
}

TEST_F(Welcome, RemovesASavedAccountAfterAConfirmation) {
    signIn("nora");
    signIn("hana");
    await(app.signOut());
    open();
    const auto ask = [&] {
        click(named("Remove Nora from this computer"));
        EVENTUALLY(focusName() == "Cancel");
    };
    ask();
    press(Qt::Key_Return);
    EVENTUALLY(!named("Cancel"));
    EXPECT_EQ(app.accounts().size(), 1u);
    ask();
    press(Qt::Key_Tab);
    press(Qt::Key_Return);
    EVENTUALLY(app.accounts().empty());
    EVENTUALLY(named("Scan to log in"));
}

#include "WelcomeTest.moc"
