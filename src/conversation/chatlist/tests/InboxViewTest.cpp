#include "ChatDraft.h"
#include "ChatStore.h"
#include "Clock.h"
#include "DateText.h"
#include "Dates.h"
#include "Files.h"
#include "Inbox.h"
#include "InboxFocus.h"
#include "RecordedAnnouncements.h"
#include "ScreenReader.h"
#include "SignedInUser.h"
#include "TestScreenReader.h"
#include "TimeZoneOverride.h"
#include "UserInput.h"
#include "ViewTest.h"

#include <QMimeData>
#include <QTemporaryDir>
#include <QTest>

using namespace Qt::StringLiterals;

namespace {

struct NoraAtHome {
    ManualClock clock;
    SignedInUser nora;
    ChatStore* store = &nora.session().get<ChatStore>();
};

/// The chats as the sidebar shows them, below its search.
class InboxViewTest : public NoraAtHome, public ViewTest {
protected:
    void showInbox() {
        clock.setDateTime(QDateTime::currentDateTimeUtc());
        await(store->inbox.load({}));
        shown = show(uR"(
            Item {
                required property ChatStore chats
                property string failure
                property bool readsAll: false
                property bool refreshes: false
                width: 280; height: 600
                Component.onCompleted: Theme.reducedMotion = true
                ToolbarSearch {
                    id: search
                    objectName: "search"
                    width: parent.width
                    text: chats.visits.search.text
                    onTextChanged: chats.visits.search.setText(text)
                    FilterMenuButton {
                        text: "Filter chats"
                        filters: chats.focus.filters
                        selection: chats.focus.filter
                        marksAllRead: true
                        onChosen: filter => chats.focus.choose(filter)
                        onMarkingAllRead: readsAll = true
                    }
                }
                ChatInboxView {
                    id: inbox
                    y: 52; width: parent.width; height: parent.height - y
                    focus: true
                    chats: parent.chats
                    onFailed: message => parent.failure = message
                    onRefreshing: refreshes = true
                }
            })"_s,
                     {{u"chats"_s, QVariant::fromValue(store)}});
        picture(); // moves the rows to their positions
    }
    QString chatWith(const QString& name, const QString& text) {
        const auto chat = nora.service.direct("nora", name);
        nora.service.say(chat, name, text);
        return chat;
    }
    QString openChat() const { return store->active.value() ? store->active->id() : QString(); }
    /// Returns the row of a chat by the beginning of its text for screen readers, or null.
    QQuickItem* row(const QString& name) const {
        return named(QRegularExpression("^" + QRegularExpression::escape(name) + ", "));
    }
    /// Returns the names of the chats from the top down.
    QString order() {
        picture();
        QStringList names{"Hana", "Maya", "Omar"};
        names.removeIf([&](const QString& name) { return !row(name); });
        std::ranges::sort(names, {}, [&](const QString& name) { return row(name)->mapToScene({}).y(); });
        return names.join(' ');
    }
    void receive(const QString& name, const QString& text) {
        chatWith(name.toLower(), text);
        await(store->inbox.load({}));
        EVENTUALLY(named(QRegularExpression("^" + name + ", " + text)));
    }
    void choose(const QString& item) {
        EVENTUALLY(named(item));
        click(named(item));
        EVENTUALLY(!named(QRegularExpression("^(Hide Chat|Show)$")));
    }

    QQuickItem* shown = nullptr;
};

} // namespace

TEST_F(InboxViewTest, OpensChatsByMouseAndKeys) {
    const auto hana = chatWith("hana", "Hello");
    const auto omar = chatWith("omar", "*Hey*");
    showInbox();
    EVENTUALLY(row("Hana"));
    EXPECT_TRUE(named(QRegularExpression("^Omar, Hey, 1 unread, \\d+:\\d\\d")));
    click(row("Hana"));
    EXPECT_EQ(openChat(), hana);
    press(Qt::Key_Up);
    EXPECT_EQ(openChat(), omar);
    press(Qt::Key_Up);
    EXPECT_EQ(openChat(), omar);
    press(Qt::Key_Down);
    EXPECT_EQ(openChat(), hana);
}

TEST_F(InboxViewTest, WithAScreenReaderAChatOpensOnceThePersonStopsMoving) {
    const auto hana = chatWith("hana", "Hello");
    chatWith("omar", "Hey");
    const auto maya = chatWith("maya", "Hi");
    showInbox();
    EVENTUALLY(row("Maya"));
    click(row("Maya"));
    TestScreenReader screenReader;
    const auto& known = *engine.singletonInstance<ScreenReader*>(qmlTypeId("Vyn", 1, 0, "ScreenReader"));
    EVENTUALLY(known.running);
    // `press` would let time pass between the keys.
    const auto pressAll = [&](const QList<Qt::Key>& keys) {
        for (const auto key : keys)
            QTest::keyClick(&window, key);
    };
    pressAll({Qt::Key_Down, Qt::Key_End});
    EXPECT_EQ(openChat(), maya);
    EVENTUALLY(openChat() == hana);
    pressAll({Qt::Key_Home, Qt::Key_Return});
    EXPECT_EQ(openChat(), maya);

    pressAll({Qt::Key_End});
    find("search")->forceActiveFocus(Qt::MouseFocusReason);
    QTest::qWait(700); // longer than the delay
    EXPECT_EQ(openChat(), maya);

    screenReader.stop();
    EVENTUALLY(!known.running);
    row("Maya")->forceActiveFocus();
    pressAll({Qt::Key_End});
    EXPECT_EQ(openChat(), hana);
}

TEST_F(InboxViewTest, TimesFollowTheTimeZoneAndTheDay) {
    const TimeZoneOverride berlin("Europe/Berlin");
    chatWith("hana", "Hello");
    showInbox();
    const auto said = *dateFromIso(*store->inbox.chats.value().front().lastMessageAt);
    clock.setDateTime(said);
    const auto tells = [&](const QString& time) {
        return named(QRegularExpression("^Hana, .*, " + QRegularExpression::escape(time) + "$")) != nullptr;
    };
    const auto timeIn = [&](const char* zone) { return dateText(said, "jmm", QTimeZone(zone)); };
    EVENTUALLY(tells(timeIn("Europe/Berlin")));
    const TimeZoneOverride tokyo("Asia/Tokyo");
    EVENTUALLY(tells(timeIn("Asia/Tokyo")));
    clock.setDateTime(said.addDays(1));
    EVENTUALLY(tells("Yesterday"));
    clock.setDateTime(said);
    EVENTUALLY(tells(timeIn("Asia/Tokyo")));
    clock.advance(24h);
    EVENTUALLY(tells("Yesterday"));
}

TEST_F(InboxViewTest, APictureOpensTheProfileCard) {
    chatWith("hana", "Hello");
    showInbox();
    EVENTUALLY(row("Hana"));
    click(row("Hana")->property("picture").value<QQuickItem*>());
    EVENTUALLY(named("Message"));
    EXPECT_EQ(openChat(), "");
    click(named("Message"));
    EVENTUALLY(openChat() == store->inbox.chats.value().front().conversationId);
}

TEST_F(InboxViewTest, TheMenuChangesTheChat) {
    const auto hana = chatWith("hana", "Hello");
    chatWith("omar", "Hey");
    showInbox();
    EVENTUALLY(row("Hana"));
    const auto choose = [&](const QString& item) {
        click(row("Hana"), Qt::RightButton);
        this->choose(item);
    };
    choose("Mark as Read");
    EVENTUALLY(row("Hana") && !named(QRegularExpression("^Hana, .*unread")));
    choose("Mark as Unread");
    EXPECT_TRUE(named(QRegularExpression("^Hana, .*Marked unread")));
    choose("Mute");
    EVENTUALLY(named(QRegularExpression("^Hana, .*Muted")));
    choose("Pin");
    EVENTUALLY(store->inbox.chats.value().front().conversationId == hana);

    choose("Hide Chat");
    EVENTUALLY(!row("Hana"));
    click(named("Undo"));
    EVENTUALLY(row("Hana"));
    EXPECT_FALSE(named("Undo"));
    const RecordedAnnouncements announced;
    choose("Hide Chat");
    click(row("Omar"), Qt::RightButton);
    this->choose("Hide Chat");
    EVENTUALLY(announced.words == QStringList({"Chat hidden", "Chat hidden"}));
    click(named("Undo"));
    EVENTUALLY(row("Omar"));
    clock.advance(5s);
    EVENTUALLY(!named("Undo"));
    EVENTUALLY(!row("Hana"));

    nora.service.server.fault("PATCH", "/api/v1/conversations/{id}/settings",
                              {.kind = service::Fault::refused, .status = 400, .times = 1});
    click(row("Omar"), Qt::RightButton);
    this->choose("Mute");
    EVENTUALLY(shown->property("failure") == "Broken for a test.");

    click(row("Omar"), Qt::RightButton);
    this->choose("Hide Chat");
    EVENTUALLY(named("Undo"));
    // The contacts replace the chats for a moment.
    shown->setVisible(false);
    shown->setVisible(true);
    EXPECT_FALSE(named("Undo"));
}

TEST_F(InboxViewTest, CanBeFilteredAndSearched) {
    chatWith("hana", "Hello");
    chatWith("omar", "Hey");
    showInbox();
    EVENTUALLY(row("Hana"));
    click(named("Filter chats"));
    choose("Groups");
    EVENTUALLY(named("No groups"));
    EVENTUALLY(!row("Hana"));
    click(named("Groups")); // the button that removes the filter
    EVENTUALLY(row("Hana"));

    click(find("search"));
    type(u" OMÁ "_s);
    EVENTUALLY(!row("Hana"));
    EVENTUALLY(named("Omar"));
    press(Qt::Key_Escape);
    EVENTUALLY(row("Hana"));
    EXPECT_EQ(find("search")->property("text"), "");
    EXPECT_FALSE(find("search")->hasActiveFocus());

    click(named("Filter chats"));
    choose("Mark All as Read");
    EXPECT_TRUE(shown->property("readsAll").toBool());
}

TEST_F(InboxViewTest, ReadChatsStayAmongTheUnreadWhileTheMouseIsOverTheList) {
    const auto hana = chatWith("hana", "Hello");
    const auto omar = chatWith("omar", "Hey");
    const auto maya = chatWith("maya", "Hi");
    store->read_focus()->choose(InboxFilter::unread);
    showInbox();
    EVENTUALLY(row("Hana"));
    const auto read = [&](const QString& name, const QString& chat) {
        picture();
        clickOnce(row(name));
        EXPECT_EQ(openChat(), chat);
        const auto place = row(name)->mapToScene({});
        store->inbox.change(chat, [](Chat& chat) { chat.unreadCount = 0; });
        clock.advance(2s);
        EVENTUALLY(named(QRegularExpression("^" + name + ", (?!.*unread)")));
        picture();
        EXPECT_EQ(row(name)->mapToScene({}), place);
    };
    read("Maya", maya);
    read("Omar", omar);
    EXPECT_TRUE(row("Maya"));
    hover(find("search"));
    EVENTUALLY(!row("Maya"));
    EXPECT_TRUE(row("Omar"));

    // The open chat stays until another one is opened.
    store->select(store->inbox.row(hana));
    EVENTUALLY(!row("Omar"));
    store->read_focus()->choose(InboxFilter::groups);
    EVENTUALLY(named("No groups"));
}

TEST_F(InboxViewTest, ChatsKeepTheirPlacesWhileTheMouseMoves) {
    chatWith("hana", "Hello");
    const auto omar = chatWith("omar", "Hey");
    showInbox();
    EVENTUALLY(row("Hana"));
    const auto receiveWhileMoving = [&](const QString& name, const QString& text) {
        hover(find("search"));
        receive(name, text);
    };
    receiveWhileMoving("Hana", "One");
    EXPECT_EQ(order(), "Omar Hana");
    store->read_focus()->step(1);
    EXPECT_EQ(openChat(), omar); // the first one in the list, not the newest
    press(Qt::Key_F12);
    EVENTUALLY(order() == "Hana Omar");

    receiveWhileMoving("Omar", "Two");
    EXPECT_EQ(order(), "Hana Omar");
    clock.advance(5s); // the longest time
    EVENTUALLY(order() == "Omar Hana");

    receiveWhileMoving("Maya", "Three");
    EXPECT_EQ(order(), "Omar Hana Maya");
    EVENTUALLY(order() == "Maya Omar Hana"); // because the mouse rests
}

TEST_F(InboxViewTest, TheChatUnderARestingMouseKeepsItsPlace) {
    for (const QString name : {"hana", "omar", "maya"})
        chatWith(name, "Hello");
    showInbox();
    EVENTUALLY(order() == "Maya Omar Hana");
    const auto rest = [&](const QString& name) {
        hover(row(name));
        EVENTUALLY(!UserInput::shared().pointing);
    };
    rest("Omar");
    receive("Hana", "One");
    EXPECT_EQ(order(), "Hana Omar Maya");
    receive("Omar", "Two");
    EXPECT_EQ(order(), "Hana Omar Maya");
    hover(find("search"));
    EVENTUALLY(order() == "Omar Hana Maya");

    rest("Hana");
    receive("Maya", "Three");
    EXPECT_EQ(order(), "Maya Hana Omar");
    press(Qt::Key_F12); // the person goes on with the keyboard
    EVENTUALLY(order() == "Maya Omar Hana");
}

TEST_F(InboxViewTest, TheChatUnderARestingMouseKeepsItsPlaceInAScrolledList) {
    QStringList groups;
    for (int number = 10; number < 30; ++number) {
        groups.append(nora.service.group(QStringLiteral("Group %1").arg(number), {"nora", "hana"}));
        nora.service.say(groups.back(), "hana", "Hello");
    }
    showInbox();
    auto* const list = named("Chats");
    const auto scroll = [&](double distance) {
        list->setProperty("contentY", list->property("originY").toDouble() + distance);
        picture();
    };
    // The first row is partly visible at first, and then out of view.
    for (const auto& [distance, under] : {std::pair(30, 15), {500, 11}}) {
        const auto name = QStringLiteral("Group %1").arg(10 + under);
        scroll(distance);
        hover(row(name));
        const auto place = row(name)->mapToScene({});
        EVENTUALLY(!UserInput::shared().pointing);
        for (const int group : {0, 9, 13, 16, under}) {
            nora.service.say(groups[group], "hana", "Again");
            await(store->inbox.load({}));
            picture();
            ASSERT_TRUE(row(name));
            EXPECT_EQ(row(name)->mapToScene({}), place) << "after a message in group " << group;
        }
    }
    EXPECT_FALSE(row("Group 26"));
    scroll(0);
    EVENTUALLY(row("Group 21") && row("Group 21")->mapToScene({}).y() < 80); // the newest
}

TEST_F(InboxViewTest, AReusedRowKeepsNoSpaceForOldIcons) {
    chatWith("omar", "Hey");
    for (const QString name : {"Team", "Choir", "Family"})
        nora.service.say(nora.service.group(name, {"nora", "hana"}), "hana", "Hello");
    chatWith("hana", "Hey");
    showInbox();
    const auto textStart = [&](const QString& name) {
        for (const auto* item : row(name)->findChildren<QQuickItem*>())
            if (item->property("text") == "Hey")
                return item->x();
        return -1.0;
    };
    for (const auto wanted : {InboxFilter::direct, InboxFilter::groups, InboxFilter::direct}) {
        store->read_focus()->choose(wanted);
        EVENTUALLY(!row(wanted == InboxFilter::direct ? "Family" : "Omar"));
        picture();
        store->read_focus()->choose(InboxFilter::all);
        EVENTUALLY(row("Family") && row("Omar"));
        picture();
        EXPECT_EQ(textStart("Omar"), 0);
        EXPECT_EQ(textStart("Hana"), 0);
    }
}

TEST_F(InboxViewTest, ScrollsToTheOpenChat) {
    chatWith("omar", "Hey");
    for (int number = 0; number < 12; ++number)
        nora.service.say(nora.service.group("Group", {"nora", "hana"}), "hana", "Hello");
    showInbox();
    const auto isInSight = [&] {
        const auto* open = row("Omar");
        return open && open->mapToScene({0, open->height()}).y() <= window.height();
    };
    EXPECT_FALSE(isInSight());
    store->select(store->inbox.chats.value().back());
    EVENTUALLY(isInSight());

    QMetaObject::invokeMethod(named("Chats"), "positionViewAtBeginning");
    EVENTUALLY(!isInSight());
    click(find("search"));
    type("group");
    EVENTUALLY(!row("Omar"));
    press(Qt::Key_Escape);
    EVENTUALLY(isInSight());
}

TEST_F(InboxViewTest, StartsAtTheTopIfTheOpenChatIsVisibleThere) {
    for (int number = 0; number < 12; ++number)
        nora.service.say(nora.service.group("Group", {"nora", "hana"}), "hana", "Hello");
    chatWith("omar", "Hey");
    await(store->inbox.load({}));
    store->select(store->inbox.chats.value()[3]);
    showInbox();
    EVENTUALLY(row("Omar"));
}

TEST_F(InboxViewTest, EachFilterStartsAtTheTop) {
    chatWith("omar", "Hey");
    for (int number = 0; number < 30; ++number)
        nora.service.say(nora.service.group("Group", {"nora", "hana"}), "hana", "Hello");
    showInbox();
    auto* const list = named("Chats");
    list->setProperty("contentY", 900);
    picture();
    store->read_focus()->choose(InboxFilter::groups);
    EVENTUALLY(list->property("contentY") == list->property("originY"));
}

TEST_F(InboxViewTest, FilesCanBeDroppedOnAChat) {
    const auto hana = chatWith("hana", "Hello");
    chatWith("omar", "Hey");
    showInbox();
    EVENTUALLY(row("Hana"));
    picture();
    const QTemporaryDir folder;
    Files::write(folder.filePath("notes.txt"), "notes");
    QMimeData data;
    data.setUrls({QUrl::fromLocalFile(folder.filePath("notes.txt"))});
    const auto place = row("Hana")->mapToScene({100, 40}).toPoint();
    QDragEnterEvent enter(place, Qt::CopyAction, &data, Qt::LeftButton, Qt::NoModifier);
    QCoreApplication::sendEvent(&window, &enter);
    picture();
    QDropEvent drop(place, Qt::CopyAction, &data, Qt::LeftButton, Qt::NoModifier);
    QCoreApplication::sendEvent(&window, &drop);
    EXPECT_EQ(openChat(), hana);
    EVENTUALLY(store->active->draft.saved().files.size() == 1);
}

TEST_F(InboxViewTest, ShowsAFailedFirstLoadAndAnEmptyList) {
    nora.service.server.fault("GET", "/api/v1/conversations/inbox",
                              {.kind = service::Fault::refused, .status = 400, .times = 1});
    showInbox();
    EXPECT_TRUE(named("Broken for a test."));
    click(named("Retry"));
    EXPECT_TRUE(shown->property("refreshes").toBool());
    await(store->refresh({}));
    EVENTUALLY(named("No chats yet"));
    EXPECT_FALSE(named("Retry"));
    chatWith("hana", "Hello");
    await(store->inbox.load({}));
    EVENTUALLY(row("Hana"));
}
