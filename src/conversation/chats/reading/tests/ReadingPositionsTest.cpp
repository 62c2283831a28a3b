#include "ReadingPositions.h"
#include "ChatHistoryNotifier.h"
#include "SignedInUser.h"

TEST(ReadingPositionsTest, AreRestoredAfterARestart) {
    SignedInUser nora;
    const auto key = [](bool ownWindow) { return ReadingPositions::key("lunch", ownWindow); };
    const ReadingPosition first{"m1", -12.5};
    const ReadingPosition second{"m2", 3};
    const auto stored = [&](const QString& key) { return await(ReadingPositions(nora.session()).find(key)); };
    {
        ReadingPositions positions(nora.session());
        positions.set(key(false), first);
        await(positions.find(key(false)));
        positions.set(key(true), second);
    }
    EXPECT_EQ(stored(key(false)), first);
    EXPECT_EQ(stored(key(true)), second);

    // A position that was set before the disk has been read takes precedence.
    ReadingPositions positions(nora.session());
    positions.set(key(false), std::nullopt);
    EXPECT_EQ(await(positions.find(key(false))), std::nullopt);
    EXPECT_EQ(stored(key(false)), std::nullopt);
    EXPECT_EQ(stored(key(true)), second);
    Q_EMIT nora.session().get<ChatHistoryNotifier>().historyReset("lunch", Conversation::Reset::cleared);
    EXPECT_EQ(stored(key(true)), std::nullopt);
}
