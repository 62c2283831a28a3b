#include "Awaiting.h"
#include "MediaDevices.h"
#include "MediaPlayer.h"
#include "ViewTest.h"

#include <QFileInfo>

class PlayersTest : public ViewTest {
protected:
    PlayersTest() { MediaDevices::current().loudspeaker = "fakesink sync=true"; }
    ~PlayersTest() override { MediaDevices::current() = {}; }

    MediaPlayer* showPlayer(const QString& qml) {
        const QString sample = QStringLiteral("src/platform/tests/samples/upright.mp4");
        auto* view = show(qml, {{QStringLiteral("file"), QFileInfo(sample).absoluteFilePath()}});
        auto* player = view->findChild<MediaPlayer*>();
        EVENTUALLY(player->ready && player->position > 0.1);
        return player;
    }
};

TEST_F(PlayersTest, AVideoIsControlledByMouseAndKeys) {
    auto* player = showPlayer(QStringLiteral(R"(
        VideoPlayer {
            property int toggles: 0
            width: 560; height: 320; focus: true
            offersFullScreen: true
            onFullScreenToggled: ++toggles
        })"));
    click(named(QStringLiteral("Pause")));
    EXPECT_FALSE(player->playing);
    EXPECT_TRUE(named(QStringLiteral("0:01")));
    save(QStringLiteral("video"));

    auto* position = named(QStringLiteral("Position"));
    click(position);
    EXPECT_NEAR(player->position, 0.75, 0.05);
    named(QStringLiteral("Position"))->forceActiveFocus(Qt::TabFocusReason);
    press(Qt::Key_Right);
    EXPECT_NEAR(player->position, 0.9, 0.05);

    click(named(QStringLiteral("Mute")));
    EXPECT_TRUE(player->muted);
    press(Qt::Key_Tab);
    auto* volume = named(QStringLiteral("Volume"));
    volume->forceActiveFocus(Qt::TabFocusReason);
    press(Qt::Key_Right);
    EXPECT_FALSE(player->muted);
    save(QStringLiteral("volume"));

    clickOnce(named(QStringLiteral("Enter Full Screen")));
    EXPECT_EQ(window.contentItem()->childItems().first()->property("toggles"), 1);
    window.contentItem()->childItems().first()->forceActiveFocus();
    press(Qt::Key_Space);
    EXPECT_TRUE(player->playing);
}

TEST_F(PlayersTest, SoundCanBePlayedAgain) {
    auto* player = showPlayer(QStringLiteral("SoundPlayer { width: 288 }"));
    EVENTUALLY(!player->playing);
    EXPECT_EQ(player->position, player->duration);
    save(QStringLiteral("sound"));
    click(named(QStringLiteral("Play")));
    EXPECT_TRUE(player->playing);
}
