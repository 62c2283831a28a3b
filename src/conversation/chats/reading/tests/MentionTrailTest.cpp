#include "MentionTrail.h"
#include "ChatJumps.h"
#include "ChatStore.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "Mentions.h"
#include "NetworkError.h"
#include "SignedInUser.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

MentionTrail trailOf(const std::vector<qint64>& sequences) {
    MentionTrail trail;
    for (const auto sequence : sequences)
        trail.targets.push_back({QString::number(sequence), sequence});
    return trail;
}

QStringList ids(const MentionTrail& trail) {
    QStringList ids;
    for (const auto& target : trail.targets)
        ids += target.id;
    return ids;
}

/// Hana writes in a group, and sometimes mentions Nora.
class MentionTrailTest : public testing::Test {
protected:
    QString mention(const QString& author = "hana") {
        return nora.service.chats
            .post(record(), {.author = nora.service.id(author),
                             .content = service::textContent("@Nora"),
                             .mentions = {nora.service.id("nora")}})
            .id;
    }
    void talk(int count) {
        for (int number = 0; number < count; ++number)
            nora.service.say(group, "hana", "Hello");
    }
    void readAll() {
        nora.service.chats.read(record(), nora.service.id("nora"),
                                qint64(nora.service.chats.history(group).size()));
    }
    const service::Chat& record() const { return *nora.service.world.chats.find(group); }
    Chat row() {
        await(store.inbox.load({}));
        return *store.inbox.row(group);
    }
    QStringList load() { return ids(await(MentionTrail::load(row(), nora.session()))); }

    SignedInUser nora;
    const QString group = nora.service.group("Pottery", {"nora", "hana"});
    ChatStore& store = nora.session().get<ChatStore>();
};

} // namespace

TEST(MentionTrail, KeepsItsProgressAfterAReload) {
    const auto loaded = trailOf({3, 5, 9, 12});
    EXPECT_EQ(loaded.resuming({}, 4), trailOf({5, 9, 12}));
    EXPECT_EQ(loaded.resuming(trailOf({5, 9}), 0), trailOf({5, 9, 12}));
    EXPECT_EQ(loaded.resuming(trailOf({5, 9}), 7), trailOf({9, 12}));
    auto trail = loaded;
    trail.visited("5");
    EXPECT_EQ(trail, loaded);
    trail.visited("3");
    trail.removed("9");
    EXPECT_EQ(trail, trailOf({5, 12}));
}

TEST_F(MentionTrailTest, ContainsTheUnreadMentionsOrTheNewest) {
    EXPECT_THROW(load(), NetworkError);
    mention();
    const auto second = mention();
    readAll();
    EXPECT_THAT(load(), ElementsAre(second));
    mention("nora");
    talk(1);
    EXPECT_THAT(load(), ElementsAre(second));

    const auto third = mention();
    talk(230);
    const auto fourth = mention();
    EXPECT_THAT(load(), ElementsAre(third, fourth));
}

TEST_F(MentionTrailTest, VisitsEachMention) {
    talk(30);
    readAll();
    const auto first = mention();
    talk(30);
    const auto second = mention();
    const auto third = mention();
    await(nora.session().get<Mentions>().open(row()));
    ASSERT_TRUE(store.active.value());
    auto& jumps = store.active->get<ChatJumps>();
    EXPECT_EQ(jumps.pendingMainJump.value(), first);
    EXPECT_THAT(ids(jumps.mentionTrail), ElementsAre(first, second, third));

    jumps.visited(first);
    await(store.active->historySync.load({}));
    store.active->history.remove(second);
    await(nora.session().get<Mentions>().open(row()));
    EXPECT_THAT(ids(jumps.mentionTrail), ElementsAre(third));

    store.active->reset(Conversation::Reset::cleared);
    EXPECT_THAT(ids(jumps.mentionTrail), ElementsAre());
}
