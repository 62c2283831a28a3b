#include "AppAppearance.h"
#include "KeyValueStore.h"
#include "NotificationPreferences.h"
#include "RecentChats.h"
#include "SettingsViewModel.h"
#include "SignedInUser.h"
#include "ViewTest.h"

#include <QMetaEnum>
#include <gmock/gmock.h>

namespace {

class SettingsViewTest : protected SignedInUser, public ViewTest {
protected:
    SettingsViewTest() { open(); }
    ~SettingsViewTest() override { show("Item {}"); }

    void open() {
        view = showFile(
            QUrl("qrc:/qt/qml/Vyn/SettingsView.qml"),
            {{"model", QVariant::fromValue(&app)}, {"focus", true}, {"width", 920}, {"height", 1100}});
    }
    /// Returns the control at the end of the row with this title.
    QQuickItem* control(const QString& title) {
        auto* const row = named(title)->parentItem()->parentItem();
        return row->property("control").value<QQuickItem*>();
    }
    /// Items only get their positions with the next frame.
    void click(QQuickItem* item) {
        picture();
        ViewTest::click(item);
    }
    /// Returns the titles of all rows in `item`.
    static QStringList rows(QQuickItem* item) {
        if (item->property("control").isValid() && item->property("title").isValid())
            return {item->property("title").toString()};
        QStringList titles;
        for (auto* const child : item->childItems())
            titles += rows(child);
        return titles;
    }
    bool isOn(const QString& title) { return control(title)->property("checked").toBool(); }

    QQuickItem* view;
};

} // namespace

TEST_F(SettingsViewTest, OpensRequestedPages) {
    EXPECT_TRUE(named("Startup"));
    EVENTUALLY(named("Mute all"));
    press(Qt::Key_F, Qt::ControlModifier);
    type("dark");
    EXPECT_TRUE(named("App theme"));
    press(Qt::Key_Escape);
    EXPECT_TRUE(named("Startup"));

    press(Qt::Key_F, Qt::ControlModifier);
    type("xylophone");
    press(Qt::Key_Return);
    EXPECT_TRUE(named("No results for “xylophone”"));
    app.requestedSettingsPage = "reminders";
    EXPECT_TRUE(named("No reminders"));
    EXPECT_EQ(app.requestedSettingsPage.value(), "");
    EXPECT_TRUE(named("General"));

    // The page is requested before the window opens.
    show("Item {}");
    app.requestedSettingsPage = "connectors";
    open();
    EVENTUALLY(named("Gmail"));
}

TEST_F(SettingsViewTest, EveryRowIsFoundByItsTitle) {
    const auto pages = QMetaEnum::fromType<SettingsViewModel::Page>();
    // The rows that appear last, because the service provides their values.
    const std::map<int, QString> last{{SettingsViewModel::General, "Mute all"},
                                      {SettingsViewModel::Privacy, "Show Last Seen"}};
    int count = 0;
    for (int index = 0; index < pages.keyCount(); ++index) {
        app.requestedSettingsPage = pages.key(index);
        const auto page = SettingsViewModel::Page(pages.value(index));
        if (const auto row = last.find(page); row != last.end())
            EVENTUALLY(named(row->second));
        for (const auto& title : rows(view)) {
            EXPECT_THAT(SettingsViewModel::matching(title), testing::Contains(page)) << qPrintable(title);
            ++count;
        }
    }
    EXPECT_GT(count, 20);
}

TEST_F(SettingsViewTest, ShowsAccountSettingsOnceTheSignInIsRestored) {
    AppStateViewModel starting;
    showFile(QUrl("qrc:/qt/qml/Vyn/SettingsView.qml"), {{"model", QVariant::fromValue(&starting)}});
    EXPECT_FALSE(named("Calls on this computer"));
    await(starting.restore());
    EVENTUALLY(named("Calls on this computer"));
    show("Item {}");
}

TEST_F(SettingsViewTest, PageKeysScrollLongPages) {
    view->setHeight(500);
    click(named("Keyboard shortcuts"));
    const auto place = [&] { return named("New line")->mapToScene({}).y(); };
    EXPECT_GT(place(), 500);
    press(Qt::Key_PageDown);
    press(Qt::Key_PageDown);
    EXPECT_LT(place(), 500);
    press(Qt::Key_PageUp);
    press(Qt::Key_PageUp);
    EXPECT_GT(place(), 500);
}

TEST_F(SettingsViewTest, SwitchesShowWhatTheServiceHasConfirmed) {
    EVENTUALLY(named("Mute all"));
    click(control("Mute all"));
    EVENTUALLY(isOn("Mute all") && control("Mute all")->isEnabled());
    EXPECT_FALSE(control("Feed likes")->isEnabled());
    EXPECT_TRUE(isOn("Feed likes"));

    service.server.fault("PATCH", "/api/v1/notifications/settings",
                         {.kind = ::service::Fault::refused, .status = 503});
    click(control("Mute all"));
    EVENTUALLY(named("Couldn’t confirm all settings."));
    EVENTUALLY(named("Mute all") && isOn("Mute all"));

    click(named("Privacy"));
    EVENTUALLY(named("Show Last Seen"));
    const bool shown = isOn("Show Last Seen");
    click(control("Show Last Seen"));
    EVENTUALLY(isOn("Show Last Seen") != shown);
    service.server.fault("PATCH", "/api/v1/users/me/settings",
                         {.kind = ::service::Fault::refused, .status = 503, .times = 1});
    click(control("Show Last Seen"));
    EVENTUALLY(named("Reload"));
    click(named("Reload"));
    EVENTUALLY(!named("Reload"));
    EXPECT_NE(isOn("Show Last Seen"), shown);
}

TEST_F(SettingsViewTest, AClickThatActivatesTheWindowAlsoSwitches) {
    EVENTUALLY(named("Mute all"));
    QWindow other;
    other.show();
    other.requestActivate();
    EVENTUALLY(other.isActive());
    service.server.fault("GET", "/api/v1/notifications/settings",
                         {.kind = ::service::Fault::delayed, .span = std::chrono::milliseconds(300)});
    window.requestActivate();
    EVENTUALLY(window.isActive());
    click(control("Mute all"));
    EVENTUALLY(isOn("Mute all"));
}

TEST_F(SettingsViewTest, ASwitchKeepsTheFocusWhileItIsSaved) {
    EVENTUALLY(named("Mute all"));
    view->setHeight(500);
    for (int presses = 0; presses < 40 && focusName() != "Mute all"; ++presses)
        press(Qt::Key_Tab);
    picture();
    const auto place = [&] { return control("Mute all")->mapToScene({}); };
    const auto before = place();
    press(Qt::Key_Space);
    EVENTUALLY(!control("Mute all")->isEnabled());
    EXPECT_EQ(place(), before);
    EVENTUALLY(control("Mute all")->isEnabled());
    EXPECT_EQ(place(), before);
    EXPECT_EQ(focusName(), "Mute all");
    EXPECT_TRUE(focused()->property("visualFocus").toBool());
}

TEST_F(SettingsViewTest, ChangesTheAppearanceOfChats) {
    click(named("Appearance"));
    click(named("Dark"));
    EXPECT_EQ(app.appearance()->mode, AppAppearance::Dark);
    click(control("Message color"));
    EVENTUALLY(named("Green"));
    click(named("Green"));
    EXPECT_EQ(app.appearance()->bubble, AppAppearance::Green);
    // The menu still takes clicks while it closes.
    EVENTUALLY([&] {
        if (app.appearance()->bubble != AppAppearance::Blue)
            click(named("Reset chat theme"));
        return app.appearance()->bubble == AppAppearance::Blue;
    }());
    EXPECT_EQ(app.appearance()->mode, AppAppearance::Dark);

    click(named("Chats"));
    click(control("Show Send button"));
    EXPECT_EQ(KeyValueStore::standard().value<bool>("chat_show_send_button"), false);
    click(named("Keyboard shortcuts"));
    EXPECT_TRUE(named("Send message or confirm mention"));
}

TEST_F(SettingsViewTest, OpensTheBackgroundOfChatsInASheet) {
    click(named("Chats"));
    click(named("Background"));
    EVENTUALLY(named("Done"));
    click(named("Done"));
    EVENTUALLY(!named("Done"));
}

TEST_F(SettingsViewTest, ClearsCachedFiles) {
    const auto media = RecentChats::of(session())->media() + '/' + Files::hashedName("gone");
    Files::makeFolder(media);
    Files::write(media + "/a.thumb", QByteArray(5'000, 'a'));
    click(named("Storage"));
    EVENTUALLY(named("Other chats"));
    click(named("Clear cached photos"));
    EVENTUALLY(named("Clear 5.0 kB of cached files?"));
    click(named("Clear Cache"));
    EVENTUALLY(!QFile::exists(media + "/a.thumb") && !named("Other chats"));
    EXPECT_FALSE(named("Clear All Cache…")->isEnabled());
}

TEST_F(SettingsViewTest, HidesAccountSettingsAfterSigningOut) {
    click(named("Privacy"));
    EVENTUALLY(named("Show Last Seen"));
    await(app.signOut());
    EVENTUALLY(named("Sign in to manage privacy."));
    EXPECT_FALSE(named("Show Last Seen"));
    click(named("Appearance"));
    EXPECT_TRUE(named("App theme"));
    EXPECT_FALSE(named("Chat theme"));
}
