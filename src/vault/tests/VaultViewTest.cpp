#include "SignedInUser.h"
#include "SystemEvents.h"
#include "TestAuthority.h"
#include "VaultStore.h"
#include "ViewTest.h"

#include <QAccessible>

namespace {

void fill(Service& service) {
    const auto add = [&](const char* kind, const char* title, const QJsonObject& fields,
                         const std::optional<QString>& notes = {}) {
        service.world.vault.add({.id = ::service::newId(),
                                 .account = service.id("elis"),
                                 .kind = kind,
                                 .title = title,
                                 .notes = notes,
                                 .fields = fields,
                                 .changed = service.world.stamp()});
    };
    add("login", "Trains", {{"username", "elis"}, {"password", "green-mugs"}}, "one\ntwo");
    add("phone", "Mobile", {{"number", "+351 910 0123"}});
    add("address", "Café", {{"city", "Porto"}, {"line1", "Rua 1"}, {"country", "Portugal"}});
}

class VaultViewTest : protected SignedInUser, public ViewTest {
protected:
    VaultViewTest()
        : SignedInUser("elis", fill) {
        show(R"(
            Rectangle {
                id: page
                required property AppStateViewModel model
                width: 688
                height: 700
                color: Theme.content
                Component.onCompleted: Theme.reducedMotion = true
                VaultView {
                    anchors.fill: parent
                    model: page.model
                }
            })",
             {{"model", QVariant::fromValue(&app)}});
        EVENTUALLY(named("Unlock Vault"));
    }
    ~VaultViewTest() override { show("Item {}"); }

    void unlock() {
        press(Qt::Key_Return);
        EVENTUALLY(named("Trains"));
    }
    void push(const QString& name) {
        ASSERT_TRUE(waitUntil([&] { return named(name) && named(name)->isEnabled(); })) << name.toStdString();
        picture();
        click(named(name));
    }
    /// Moves the focus to a field of the form with the Tab key.
    QQuickItem* reach(const QString& field) {
        for (int presses = 0; presses < 30 && focusName() != field; ++presses)
            press(Qt::Key_Tab);
        EXPECT_EQ(focusName(), field);
        return focused();
    }

    TestAuthority authority;
    VaultStore& vault = session().get<VaultStore>();
};

} // namespace

TEST_F(VaultViewTest, LocksWhenItLosesTheFocusOrCloses) {
    authority.reply = TestAuthority::Reply::no;
    press(Qt::Key_Return);
    EVENTUALLY(named("Vault is locked. Try again to unlock it."));
    authority.reply = TestAuthority::Reply::yes;
    unlock();
    press(Qt::Key_L, Qt::ControlModifier);
    EVENTUALLY(named("Unlock Vault"));
    unlock();
    Q_EMIT SystemEvents::shared().userLeft();
    EVENTUALLY(named("Unlock Vault"));
    unlock();
    QQuickWindow other;
    other.show();
    other.requestActivate();
    EVENTUALLY(!vault.unlocked);
    other.close();
    window.requestActivate();
    EVENTUALLY(window.isActive());
    unlock();
    show("Item {}");
    EVENTUALLY(!vault.unlocked);
}

TEST_F(VaultViewTest, ClosesWhenTheAccountSignsOut) {
    unlock();
    push("Trains");
    await(app.signOut());
    EVENTUALLY(named("Sign in to open Vault"));
}

TEST_F(VaultViewTest, AsksForThePasswordIfTheDesktopCannot) {
    authority.reply = TestAuthority::Reply::cannotAsk;
    press(Qt::Key_Return);
    EVENTUALLY(named("Unlock your Vyn OS Vault"));
    EVENTUALLY(focusName() == "Password");
    press(Qt::Key_Escape);
    EVENTUALLY(named("Vault is locked. Try again to unlock it.") && !named("Password"));

    press(Qt::Key_Return);
    EVENTUALLY(focusName() == "Password");
    vault.lock();
    EVENTUALLY(!named("Password") && !vault.busy);
    EXPECT_TRUE(named("Unlock Vault"));

    press(Qt::Key_Return);
    EVENTUALLY(focusName() == "Password");
    for (const auto* const problem : {"first", "second"}) {
        type("wrong");
        press(Qt::Key_Return);
        EVENTUALLY(!named("Wrong password. Try again."));
        EVENTUALLY(named("Wrong password. Try again.")) << problem;
        EXPECT_EQ(focused()->property("text").toString(), "");
    }
    type("wrong");
    press(Qt::Key_Return);
    press(Qt::Key_Escape);
    EVENTUALLY(named("Vault is locked. Try again to unlock it."));
}

TEST_F(VaultViewTest, FindsRecords) {
    unlock();
    EXPECT_TRUE(named("Phone number") && named("Address") && named("Login"));
    push("Search Vault");
    type("PORT");
    EVENTUALLY(named("Café") && !named("Trains"));
    press(Qt::Key_Escape);
    type("cafe");
    EVENTUALLY(named("No matches"));
    push("Vault category");
    EVENTUALLY(named("Personal (2)"));
    push("Payments (0)");
    EVENTUALLY(named("No items yet"));
}

TEST_F(VaultViewTest, ArrowKeysMoveBetweenRecords) {
    unlock();
    const auto reached = [&](const char* name) {
        return named(name) && named(name)->property("reached").toBool();
    };
    EVENTUALLY(reached("Mobile"));
    press(Qt::Key_Down);
    EVENTUALLY(reached("Café"));
    press(Qt::Key_Return);
    EVENTUALLY(focusName() == "Nickname");
    press(Qt::Key_Escape);
    EVENTUALLY(reached("Café"));
}

TEST_F(VaultViewTest, ChangesARecord) {
    unlock();
    push("Trains");
    EVENTUALLY(named("Nickname"));
    EXPECT_FALSE(named("Save")->isEnabled());
    auto* const password = reach("Password");
    const auto* const reader = QAccessible::queryAccessibleInterface(password);
    EXPECT_TRUE(reader->state().passwordEdit);
    EXPECT_FALSE(reader->text(QAccessible::Value).contains("green"))
        << "Screen readers would read the password.";
    push("Show password");
    EXPECT_EQ(password->property("displayText").toString(), "green-mugs");

    reach("Additional details");
    press(Qt::Key_End);
    type("!");
    reach("Nickname");
    press(Qt::Key_A, Qt::ControlModifier);
    press(Qt::Key_Delete);
    press(Qt::Key_Return);
    EXPECT_TRUE(named("Enter a nickname of up to 120 characters."));
    type("Seats");
    EXPECT_FALSE(named("Enter a nickname of up to 120 characters."));
    press(Qt::Key_Escape);
    EXPECT_TRUE(named("Save changes before closing this item?"));
    press(Qt::Key_Escape);
    EXPECT_FALSE(named("Save changes before closing this item?"));
    press(Qt::Key_Escape);
    press(Qt::Key_Return);
    EVENTUALLY(named("Add item") && named("Seats"));
    EXPECT_EQ(vault.items.value().front().details, "one\ntwo!")
        << "Line breaks have to survive in masked texts.";

    push("Seats");
    EVENTUALLY(named("Delete…"));
    clickOnce(named("Delete…"));
    press(Qt::Key_Return);
    push("Delete item");
    EVENTUALLY(named("Add item"));
    EVENTUALLY(!named("Seats"));
    EXPECT_EQ(service.world.vault.size(), 2u);
}

TEST_F(VaultViewTest, AddsARecord) {
    unlock();
    push("Add item");
    type("log");
    press(Qt::Key_Return);
    EVENTUALLY(focusName() == "Nickname");
    type("Mail");
    reach("Username or email");
    type("elis");
    reach("Password");
    type(" a b ");
    reach("Websites, one per line");
    type("a.example");
    press(Qt::Key_Return);
    type("b.example");
    push("Save");
    EVENTUALLY(named("Mail") && named("Add item"));
    const auto& fields = vault.items.value().front().fields;
    EXPECT_EQ(fields.at("password").text, " a b ");
    EXPECT_EQ(fields.at("websites").text, "a.example\nb.example");
}
