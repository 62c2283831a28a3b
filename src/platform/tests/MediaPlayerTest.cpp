#include "MediaPlayer.h"

#include "CompressedTracks.h"
#include "MediaDevices.h"
#include "MediaFailure.h"
#include "MediaFiles.h"
#include "PeakMemory.h"
#include "ViewTest.h"

#include "Awaiting.h"
#include <QFileInfo>
#include <QSignalSpy>
#include <QTemporaryDir>

namespace {

QString sample(const QString& name = "upright.mp4") {
    return QFileInfo(SAMPLES "/" + name).absoluteFilePath();
}

} // namespace

class MediaPlayerTest : public ViewTest {
protected:
    MediaPlayerTest() { MediaDevices::current().loudspeaker = "fakesink sync=true"; }
    ~MediaPlayerTest() override { MediaDevices::current() = {}; }
};

TEST_F(MediaPlayerTest, PlaysToTheEndAndAgain) {
    MediaPlayer player;
    QSignalSpy ended(&player, &MediaPlayer::ended);
    player.file = sample();
    EVENTUALLY(player.ready);
    EXPECT_NEAR(player.duration, 1.5, 0.15);
    EXPECT_EQ(player.position, 0);

    for (int times = 1; times <= 2; ++times) {
        player.playing = true;
        EVENTUALLY(player.position > 0.3 && player.position < 1.2);
        EVENTUALLY(!player.playing);
        EXPECT_EQ(ended.size(), times);
        EXPECT_EQ(player.position, player.duration);
    }
}

TEST_F(MediaPlayerTest, SeeksWhilePausedAndWhilePlaying) {
    MediaPlayer player;
    player.file = sample();
    player.seek(0.5); // before it is open
    EVENTUALLY(player.ready);
    EXPECT_NEAR(player.position, 0.5, 0.05);
    EXPECT_FALSE(player.playing);

    // Only the last position counts, for example while a slider is moved.
    for (const double place : {0.1, 0.9, 0.3, 1.2})
        player.seek(place);
    EXPECT_EQ(player.position, 1.2);
    player.playing = true;
    EVENTUALLY(player.position > 1.25);
    player.seek(0.2);
    EVENTUALLY(player.position > 0.3);
    EXPECT_LT(player.position, 1);
    EXPECT_TRUE(player.playing);
    player.playing = false;
    const double place = player.position;
    player.seek(100);
    EXPECT_EQ(player.position, player.duration);
    EXPECT_NE(player.position, place);
}

TEST_F(MediaPlayerTest, SeveralPlayAtOnce) {
    MediaPlayer first;
    MediaPlayer second;
    for (auto* player : {&first, &second}) {
        player->file = sample();
        player->playing = true;
    }
    EVENTUALLY(first.position > 0.2 && second.position > 0.2 && first.playing && second.playing);
}

TEST_F(MediaPlayerTest, FileCanChangeDuringPlayback) {
    MediaPlayer player;
    player.file = sample();
    player.playing = true;
    EVENTUALLY(player.position > 0.1);
    player.playing = false;
    player.file = QString();
    // Change the file several times before the player has reacted.
    player.file = sample();
    player.file = QString();
    player.file = sample();
    EVENTUALLY(player.ready);
    EXPECT_NEAR(player.duration, 1.5, 0.15);
}

TEST_F(MediaPlayerTest, CanReloadAfterAFailure) {
    QTemporaryDir folder;
    MediaPlayer player;
    player.file = folder.filePath(QStringLiteral("voice.m4a"));
    player.playing = true;
    EVENTUALLY(player.failed);
    EXPECT_FALSE(player.playing);
    EXPECT_FALSE(player.ready);

    ASSERT_TRUE(QFile::copy(sample(), player.file));
    player.reload();
    EXPECT_FALSE(player.failed);
    EVENTUALLY(player.ready);
}

TEST_F(MediaPlayerTest, RefusesGiganticPicturesEvenIfTheFileClaimsToBeSmall) {
    for (const char* name : {"gigantic.mp4", "gigantic.webm", "gigantic-av1.mp4"}) {
        SCOPED_TRACE(name);
        const PeakMemory memory;
        EXPECT_THROW(await(readPoster(sample(name))), MediaFailure);
        MediaPlayer player;
        player.video = true;
        player.file = sample(name);
        EVENTUALLY(player.failed);
        EXPECT_LT(memory.taken(), 300); // in MB; such a picture would take 900
    }
}

TEST_F(MediaPlayerTest, RefusesCompressedTracks) {
    const PeakMemory memory;
    MediaPlayer player;
    player.file = sample("packed.mka");
    EVENTUALLY(player.failed);
    EXPECT_LT(memory.taken(), 50); // in MB; unpacking it would take 300
}

TEST(CompressedTracksTest, RefusesThousandsOfTrackLists) {
    const auto list = QByteArray::fromHex("1654AE6B80");
    EXPECT_FALSE(hasCompressedTracks(list));
    EXPECT_TRUE(hasCompressedTracks(list.repeated(10'000)));
}

TEST_F(MediaPlayerTest, PlaysOnlyVideosWithoutASoundServer) {
    MediaDevices::current().loudspeaker = "pulsesink server=/nowhere";
    MediaPlayer sound;
    sound.file = sample();
    EVENTUALLY(sound.failed);

    MediaPlayer video;
    video.video = true;
    video.file = sample();
    video.playing = true;
    EVENTUALLY(video.position > 0.2);
}

TEST_F(MediaPlayerTest, CanBeClosedAtAnyMoment) {
    for (const int milliseconds : {0, 5, 30, 100, 300}) {
        MediaPlayer player;
        player.video = true;
        player.file = sample();
        player.playing = true;
        const QDeadlineTimer deadline(milliseconds);
        EVENTUALLY(deadline.hasExpired());
        if (milliseconds % 2 == 0)
            player.file = QString();
    }
}

TEST_F(MediaPlayerTest, ShowsUprightPicturesInTheMiddle) {
    show(QStringLiteral(R"(
        Rectangle {
            width: 200; height: 128
            color: "lime"
            property alias file: movie.file
            property alias ready: movie.ready
            MediaPlayer { id: movie; video: true }
            VideoPicture { objectName: "picture"; anchors.fill: parent; source: movie }
        })"),
         {{QStringLiteral("file"), sample()}});
    const auto colorAt = [this](int x, int y) { return picture().pixelColor(x, y); };
    EVENTUALLY(colorAt(100, 20).red() > 200);
    EXPECT_LT(colorAt(100, 20).green(), 30);
    EXPECT_GT(colorAt(100, 108).blue(), 200);
    EXPECT_EQ(colorAt(60, 64), QColor(Qt::green));
    EXPECT_EQ(colorAt(140, 64), QColor(Qt::green));

    find("picture")->setProperty("fills", true);
    EVENTUALLY(colorAt(60, 64) != QColor(Qt::green) && colorAt(5, 64) != QColor(Qt::green));
    EXPECT_NE(colorAt(195, 64), QColor(Qt::green));
}
