#include "InboxFocus.h"
#include "ChatDetails.h"
#include "ChatReadState.h"
#include "GroupAvatars.h"
#include "PictureCache.h"
#include "StoreTest.h"

#include <QDir>
#include <gmock/gmock.h>

using service::Fault;
using testing::IsEmpty;

namespace {

const QByteArray detailsRoute = "/api/v1/conversations/{id}";

class InboxFocusTest : public StoreTest {
protected:
    InboxFocus& focus() { return *store->read_focus(); }
    /// Chooses a filter and returns what the list shows.
    QString choose(InboxFilter filter) {
        focus().choose(filter);
        await(focus().reload());
        return shown();
    }
    QString shown() {
        QStringList titles;
        for (const auto& row : focus().rows())
            titles += row.title;
        return titles.join(' ');
    }
    size_t count() { return focus().rows().size(); }
    QString addFriend(const QString& name) {
        const auto chat = nora.service.direct("nora", name);
        nora.service.say(chat, name, "Hi");
        return chat;
    }
};

} // namespace

TEST_F(InboxFocusTest, ShowsTheRowsOfEachFilter) {
    const auto club = nora.service.group("Club", {"nora", "hana", "omar"});
    nora.service.chats.post(*nora.service.world.chats.find(club), {.author = nora.service.id("omar"),
                                                                   .content = service::textContent("@Nora?"),
                                                                   .mentions = {nora.service.id("nora")}});
    await(store->inbox.load({}));
    await(store->session.get<ChatReadState>().markAllAsRead());
    nora.service.say(omar, "omar", "Still there?");
    await(store->inbox.load({}));
    store->inbox.marks.mark(hana, true);

    EXPECT_EQ(choose(InboxFilter::all), "Omar Club Hana");
    EXPECT_EQ(choose(InboxFilter::direct), "Omar Hana");
    EXPECT_EQ(choose(InboxFilter::groups), "Club");
    EXPECT_EQ(choose(InboxFilter::unread), "Omar Hana");
    EXPECT_EQ(choose(InboxFilter::mentions), "");
    nora.service.chats.post(*nora.service.world.chats.find(club), {.author = nora.service.id("omar"),
                                                                   .content = service::textContent("@Nora!"),
                                                                   .mentions = {nora.service.id("nora")}});
    focus().nextPage();
    await(focus().reload());
    EXPECT_EQ(shown(), "Club");

    store->inbox.hidden.hide(row(omar));
    EXPECT_EQ(choose(InboxFilter::direct), "Hana");
    EXPECT_EQ(choose(InboxFilter::unread), "Hana");
}

TEST_F(InboxFocusTest, KeepsTheOpenChatInEveryFilter) {
    await(store->inbox.load({}));
    await(store->session.get<ChatReadState>().markAllAsRead());
    store->select(row(hana));
    for (const auto filter : {InboxFilter::unread, InboxFilter::mentions, InboxFilter::unsent}) {
        EXPECT_EQ(choose(filter), "");
        focus().keptChats = QStringList(hana);
        EXPECT_EQ(shown(), "Hana");
    }
    store->inbox.hidden.hide(row(hana));
    EXPECT_EQ(shown(), "");
}

TEST_F(InboxFocusTest, ReloadsAsManyPagesAsAreShown) {
    for (int number = 0; number < 120; ++number)
        addFriend(QStringLiteral("friend%1").arg(number));
    await(store->inbox.load({}));
    // The first 50 are already loaded by the inbox.
    choose(InboxFilter::unread);
    EXPECT_EQ(count(), 50u);
    EXPECT_TRUE(focus().more);
    focus().nextPage();
    await(focus().reload());
    EXPECT_EQ(count(), 100u);
    focus().nextPage();
    focus().nextPage();
    await(focus().reload());
    EXPECT_EQ(count(), 122u);
    EXPECT_FALSE(focus().more);
}

TEST_F(InboxFocusTest, IgnoresAnOutdatedResponse) {
    await(store->inbox.load({}));
    focus().choose(InboxFilter::unread);
    server().fault("GET", inboxRoute, {.kind = Fault::held, .times = 1});
    const auto before = requests(inboxRoute);
    TaskScope view;
    const auto loading = view.start(focus().reload());
    EVENTUALLY(requests(inboxRoute) > before);
    focus().choose(InboxFilter::mentions);
    const auto next = view.start(focus().reload());
    loading.cancel();
    EXPECT_TRUE(focus().loading);
    EVENTUALLY(!next);
    EXPECT_FALSE(focus().loading);
    EXPECT_EQ(shown(), "");
}

TEST_F(InboxFocusTest, EventsDoNotCancelAReload) {
    await(store->inbox.load({}));
    focus().choose(InboxFilter::unread);
    server().fault("GET", inboxRoute, {.kind = Fault::held, .times = 1});
    const auto before = requests(inboxRoute);
    TaskScope view;
    const auto loading = view.start(focus().reload());
    EVENTUALLY(requests(inboxRoute) > before);
    const auto revision = focus().revision.value();
    await(store->inbox.load({}));
    EXPECT_EQ(focus().revision, revision);
    server().removeFault("GET", inboxRoute);
    EVENTUALLY(!loading);
    EXPECT_EQ(focus().revision, revision + 1);
}

TEST_F(InboxFocusTest, KeepsItsRowsWhenTheServiceFails) {
    addFriend("paul");
    await(store->inbox.load({}));
    choose(InboxFilter::unread);
    EXPECT_EQ(count(), 3u);
    server().fault("GET", inboxRoute, {.kind = Fault::refused, .status = 400, .times = 1});
    focus().nextPage();
    await(focus().reload());
    EXPECT_EQ(focus().error.value(), "Broken for a test.");
    EXPECT_EQ(count(), 3u);
    focus().nextPage();
    await(focus().reload());
    EXPECT_EQ(focus().error.value(), "");
}

TEST_F(InboxFocusTest, StepsToTheNeighboursOfTheOpenChat) {
    await(store->inbox.load({}));
    const auto stepTo = [&](int offset) {
        focus().step(offset);
        return store->active.value()->id();
    };
    EXPECT_EQ(stepTo(-1), hana);
    EXPECT_EQ(stepTo(1), hana);
    EXPECT_EQ(stepTo(-1), omar);
    EXPECT_EQ(stepTo(-1), omar);
    store->select(std::nullopt);
    EXPECT_EQ(stepTo(1), omar);

    // Pinned chats come before one that was just created.
    await(store->inbox.pin(row(hana)));
    store->inbox.insert({.conversationId = "new", .type = "direct"});
    store->select(row(hana));
    EXPECT_EQ(stepTo(1), "new");
    EXPECT_EQ(stepTo(1), omar);
}

TEST(ChatAvatarTest, UsesTheFirstMembersOfAGroup) {
    const Chat group{.type = "group", .memberIds = QStringList{"a", "", "b", "a", "c", "d", "e"}};
    EXPECT_EQ(group.avatarMemberIDs(), (QStringList{"a", "b", "c", "d"}));
    auto other = group;
    other.avatarUrl = " \n";
    EXPECT_EQ(other.avatarMemberIDs().size(), 4);
    other.avatarUrl = "https://example.com/a.png";
    EXPECT_THAT(other.avatarMemberIDs(), IsEmpty());
    other = group;
    other.type = "direct";
    EXPECT_THAT(other.avatarMemberIDs(), IsEmpty());
}

class GroupAvatarsTest : public StoreTest {
protected:
    QString names(const Chat& chat) {
        QStringList names;
        for (const auto& tile : avatars().tiles(chat))
            names += tile.name;
        return names.join(' ');
    }
    GroupAvatars& avatars() { return store->session.get<GroupAvatars>(); }

    const QString club = nora.service.group("Club", {"nora", "hana", "omar"});
};

TEST_F(GroupAvatarsTest, LoadsTheMembersWithOneRequest) {
    nora.service.say(club, "hana", "Hello all");
    await(store->inbox.load({}));
    const auto chat = row(club);
    avatars().load(chat);
    avatars().load(chat);
    EVENTUALLY(!avatars().tiles(chat).empty());
    EXPECT_EQ(names(chat), "Nora Hana Omar");
    EXPECT_EQ(requests(detailsRoute), 1u);
    avatars().load(chat);

    // The members have changed, so the known pictures don't match any more.
    auto changed = chat;
    changed.memberIds->removeFirst();
    EXPECT_EQ(names(changed), "");
    avatars().load(changed);
    EVENTUALLY(!avatars().tiles(changed).empty());
    EXPECT_EQ(requests(detailsRoute), 2u);

    // If some of the members are unknown, no pictures are shown.
    const ChatDetails details{.type = "group", .id = club, .members = std::vector<ChatDetails::Member>()};
    avatars().update(changed, details);
    EXPECT_EQ(names(changed), "");
}

TEST_F(GroupAvatarsTest, LoadWhileOtherRowsOfTheListKeepChanging) {
    nora.service.say(club, "hana", "Hello all");
    await(store->inbox.load({}));
    const auto chat = row(club);
    const QObject staying;
    const QObject changing;
    avatars().requestAvatar(&staying, chat);
    const auto scroll = [&](int rows) {
        for (int number = 0; number < rows; ++number) {
            auto other = chat;
            other.conversationId = QString::number(number);
            avatars().requestAvatar(&changing, other);
            clock.advance(100ms);
        }
    };
    scroll(5);
    EXPECT_EQ(requests(detailsRoute), 0u);
    scroll(10);
    EVENTUALLY(!avatars().tiles(chat).empty());
    EXPECT_EQ(requests(detailsRoute), 1u);
}

TEST_F(GroupAvatarsTest, AreRestoredAtTheNextStart) {
    nora.service.say(club, "hana", "Hello all");
    await(store->inbox.load({}));
    avatars().load(row(club));
    EVENTUALLY(!avatars().tiles(row(club)).empty());
    const auto asked = requests(detailsRoute);

    const auto chat = row(club);
    start();
    EVENTUALLY(avatars().restored.isResolved());
    EXPECT_EQ(names(chat), "Nora Hana Omar");
    // Names and pictures may have changed since the last run, so the service is asked once.
    avatars().load(chat);
    EVENTUALLY(requests(detailsRoute) > asked);
}

TEST_F(GroupAvatarsTest, ShowTheUsersCurrentPicture) {
    nora.service.say(club, "hana", "Hello all");
    await(store->inbox.load({}));
    const auto chat = row(club);
    avatars().load(chat);
    EVENTUALLY(!avatars().tiles(chat).empty());
    ObservedValue<QString> shown;
    shown.setBinding([&] { return names(chat); });
    EXPECT_EQ(shown.value(), "Nora Hana Omar");
    await(nora.app.updateProfile(nora.service.id("nora"), {.name = "Eleonora"}));
    EXPECT_EQ(shown.value(), "Eleonora Hana Omar");
}

TEST_F(GroupAvatarsTest, AppearTogetherWithTheirChats) {
    const QUrl address("https://example.com/hana.png");
    const auto file = PictureCache::fileOf(address);
    ASSERT_TRUE(QDir().mkpath(QFileInfo(file).path()));
    QImage picture(80, 80, QImage::Format_RGB32);
    picture.fill(Qt::red);
    ASSERT_TRUE(picture.save(file, "PNG"));

    await(store->inbox.load({}));
    auto chats = store->inbox.chats.value();
    chats[0].avatarUrl = address.toString();
    store->inbox.set(chats);
    start();
    EVENTUALLY(store->restored);
    EXPECT_FALSE(PictureCache::shared().cached(address, {{40, 40}, 20}).isNull());
}
