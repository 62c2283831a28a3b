#include "ChatStore.h"
#include "ChatWindows.h"
#include "Inbox.h"
#include "SignedInUser.h"
#include "ViewTest.h"

#include <QGuiApplication>
#include <QQmlComponent>

namespace {

/// A base class, so that it is deleted after the windows.
struct Chats {
    SignedInUser nora;
    ChatStore& store = nora.session().get<ChatStore>();
    const QString hana = nora.service.direct("nora", "hana");
    const QString omar = nora.service.direct("nora", "omar");
};

class ChatWindowTest : protected Chats, public ViewTest {
protected:
    ChatWindowTest() { await(store.inbox.load({})); }
    std::unique_ptr<QObject> places(AppStateViewModel& app) {
        QQmlComponent component(&engine, QUrl("qrc:/qt/qml/Vyn/ChatWindowPlaces.qml"));
        std::unique_ptr<QObject> places(
            component.createWithInitialProperties({{"app", QVariant::fromValue(&app)}}));
        EXPECT_TRUE(places) << component.errorString().toStdString();
        return places;
    }
    void open(const QString& id) { nora.session().get<ChatWindows>().open(*store.inbox.row(id)); }
    static QList<QWindow*> windows(const QString& title) {
        auto windows = QGuiApplication::topLevelWindows();
        windows.removeIf([&](const QWindow* window) { return window->title() != title; });
        return windows;
    }
};

} // namespace

TEST_F(ChatWindowTest, EachChatHasOneWindowThatReportsWhetherItIsActive) {
    const auto places = this->places(nora.app);
    open(hana);
    open(omar);
    open(hana);
    ASSERT_EQ(windows("Hana").size(), 1);
    ASSERT_EQ(windows("Omar").size(), 1);
    EVENTUALLY(store.frontConversation.value() == hana);
    EXPECT_EQ(store.viewedConversation(), hana);
    windows("Omar").first()->requestActivate();
    EVENTUALLY(store.frontConversation.value() == omar);

    windows("Omar").first()->close();
    EVENTUALLY(windows("Omar").isEmpty());
    EXPECT_FALSE(store.windows.value().contains(omar));
    EXPECT_NE(store.frontConversation.value(), omar);
    open(omar);
    EXPECT_EQ(windows("Omar").size(), 1);
}

TEST_F(ChatWindowTest, OpensChatsInTheKindOfWindowInUse) {
    const auto places = this->places(nora.app);
    auto& chats = nora.session().get<ChatWindows>();
    chats.show(*store.inbox.row(hana), chats.place());
    EXPECT_EQ(store.active.value()->id(), hana);
    EXPECT_TRUE(store.windows.value().empty());

    open(hana);
    EVENTUALLY(store.frontConversation.value() == hana);
    chats.show(*store.inbox.row(omar), chats.place());
    EXPECT_EQ(store.active.value()->id(), hana);
    EXPECT_EQ(windows("Omar").size(), 1);
}

TEST_F(ChatWindowTest, ClosesTheWindowsWithTheSession) {
    const auto places = this->places(nora.app);
    open(hana);
    ASSERT_EQ(windows("Hana").size(), 1);
    await(nora.app.signOut());
    EVENTUALLY(windows("Hana").isEmpty());
}

TEST_F(ChatWindowTest, OpensWindowsAfterTheSavedSignInWasRead) {
    AppStateViewModel app;
    const auto places = this->places(app);
    await(app.restore());
    auto& inbox = app.session().get<Inbox>();
    await(inbox.load({}));
    app.session().get<ChatWindows>().open(*inbox.row(hana));
    EXPECT_EQ(windows("Hana").size(), 1);
}
