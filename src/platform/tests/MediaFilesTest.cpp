#include "MediaFiles.h"

#include "Awaiting.h"
#include "MediaFailure.h"
#include "PeakMemory.h"
#include "SoundLevels.h"

#include <QFile>
#include <QTcpServer>
#include <QTemporaryDir>
#include <cmath>
#include <gmock/gmock.h>

using testing::DoubleNear;
using testing::Each;

namespace {

const QString upright = QStringLiteral(SAMPLES "/upright.mp4");

QByteArray contentOf(const QString& path) {
    QFile file(path);
    EXPECT_TRUE(file.open(QFile::ReadOnly));
    return file.readAll();
}

class MediaFiles : public testing::Test {
protected:
    QString write(const QByteArray& content, const QString& name = QStringLiteral("video.mp4")) {
        const QString path = folder.filePath(name);
        QFile file(path);
        EXPECT_TRUE(file.open(QFile::WriteOnly));
        file.write(content);
        return path;
    }

    QTemporaryDir folder;
};

std::vector<double> levelsOf(const std::vector<float>& samples, std::size_t channels = 1) {
    SoundLevels levels;
    levels.add(samples.data(), samples.size() / channels, channels);
    return levels.levels();
}

} // namespace

TEST_F(MediaFiles, PostersAreUprightAndHaveTheRightColours) {
    const auto poster = await(readPoster(upright));
    EXPECT_EQ(poster.picture.size(), QSize(72, 128));
    const QColor top = poster.picture.pixelColor(36, 20);
    const QColor bottom = poster.picture.pixelColor(36, 108);
    EXPECT_GT(top.red(), 230);
    EXPECT_LT(top.green(), 20);
    EXPECT_GT(bottom.blue(), 230);
    EXPECT_NEAR(poster.duration, 1.5, 0.1);
}

TEST_F(MediaFiles, PostersRespectThePixelAspectRatio) {
    const auto size = await(readPoster(QStringLiteral(SAMPLES "/wide-pixels.mp4"))).picture.size();
    EXPECT_EQ(size.width(), 2 * size.height());
}

TEST_F(MediaFiles, DamagedFilesFail) {
    const QByteArray whole = contentOf(upright);
    QByteArray holes = whole;
    for (qsizetype at = 40; at < holes.size(); at += 97)
        holes[at] = char(~holes[at]);
    for (const auto& content : {QByteArray(), QByteArray("Hello"), whole.first(whole.size() / 3), holes}) {
        const QString path = write(content);
        EXPECT_THROW(await(readPoster(path)), MediaFailure) << content.size();
        EXPECT_THROW(await(readSound(path)), MediaFailure) << content.size();
    }
    EXPECT_THROW(await(readPoster(folder.filePath(QStringLiteral("missing")))), MediaFailure);
}

TEST_F(MediaFiles, RefusesPicturesAsVideos) {
    for (const QByteArray picture : {"<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"9\" "
                                     "height=\"9\"><rect width=\"9\" height=\"9\"/></svg>",
                                     "P3 2 1 255 255 0 0 0 0 255\n"})
        EXPECT_THROW(await(readPoster(write(picture))), MediaFailure) << picture.toStdString();
}

// GStreamer would load the addresses in playlists and manifests, which would tell their owner who is
// watching.
TEST_F(MediaFiles, NeverConnectsToAddressesInAFile) {
    QTcpServer stranger;
    ASSERT_TRUE(stranger.listen(QHostAddress::LocalHost));
    const auto port = QByteArray::number(stranger.serverPort());
    const std::vector<QByteArray> lists = {
        "#EXTM3U\n#EXT-X-TARGETDURATION:5\n#EXTINF:5,\nhttp://127.0.0.1:" + port + "/1.ts\n#EXT-X-ENDLIST\n",
        "<?xml version=\"1.0\"?>\n<MPD xmlns=\"urn:mpeg:dash:schema:mpd:2011\" type=\"static\" "
        "mediaPresentationDuration=\"PT5S\" profiles=\"urn:mpeg:dash:profile:isoff-on-demand:2011\"><Period>"
        "<AdaptationSet mimeType=\"video/mp4\"><Representation id=\"1\" bandwidth=\"1\"><BaseURL>"
        "http://127.0.0.1:" +
            port +
            "/1.mp4</BaseURL><SegmentBase "
            "indexRange=\"0-100\"/></Representation></AdaptationSet></Period></MPD>",
        "v=0\no=- 0 0 IN IP4 127.0.0.1\ns=-\nc=IN IP4 127.0.0.1\nt=0 0\na=control:rtsp://127.0.0.1:" + port +
            "/\nm=video 0 RTP/AVP 96\na=rtpmap:96 H264/90000\n",
    };
    for (const auto& list : lists) {
        EXPECT_THROW(await(readPoster(write(list))), MediaFailure) << list.toStdString();
        EXPECT_FALSE(stranger.waitForNewConnection(200)) << list.toStdString();
    }
}

TEST_F(MediaFiles, ReadsTheSoundOfAVideo) {
    const auto sound = await(readSound(upright));
    EXPECT_EQ(sound.levels.size(), 40);
    EXPECT_NEAR(sound.duration, 1.5, 0.15);
    EXPECT_THAT(std::vector(sound.levels.begin() + 5, sound.levels.begin() + 35), Each(DoubleNear(1, 0.2)));
    EXPECT_NEAR(await(checkSound(upright)), 1.5, 0.15);
}

// Parts of a recording can be compressed to a thousandth of their size.
TEST_F(MediaFiles, UnpacksCompressedSoundOutsideOfThisProcess) {
    const PeakMemory memory;
    try {
        await(readSound(QStringLiteral(SAMPLES "/packed.mka")));
    } catch (const MediaFailure&) {
        // The sandboxed program has a memory limit, too.
    }
    EXPECT_LT(memory.taken(), 100); // in MB; unpacking it here would take 300
}

TEST(SoundLevels, AreThePeaksOfFortyParts) {
    std::vector<float> samples(40 * 800);
    samples[0] = -0.4F;
    samples[20 * 800] = 0.1F;
    samples[40 * 800 - 8] = 0.2F;
    const auto levels = levelsOf(samples);
    EXPECT_DOUBLE_EQ(levels[0], 1);
    EXPECT_NEAR(levels[20], 0.5, 0.001);
    EXPECT_NEAR(levels[39], std::sqrt(0.5), 0.001);
    EXPECT_DOUBLE_EQ(levels[1], 0);
}

TEST(SoundLevels, LeaveQuietSoundLowAndIgnoreOtherChannels) {
    EXPECT_THAT(levelsOf(std::vector<float>(8000, 0.005F)), Each(DoubleNear(std::sqrt(0.5), 0.001)));
    EXPECT_THAT(levelsOf(std::vector<float>(8000)), Each(0.0));
    std::vector<float> stereo(8000);
    for (std::size_t i = 1; i < stereo.size(); i += 2)
        stereo[i] = 1;
    EXPECT_THAT(levelsOf(stereo, 2), Each(0.0));
    EXPECT_THAT(levelsOf({INFINITY, 0, 0, 0, 0, 0, 0, 0, NAN}), Each(0.0));
}

TEST(SoundLevels, KeepTheirPositionInALongRecording) {
    SoundLevels levels;
    const std::vector<float> second(44'100);
    const std::vector<float> loud(44'100, 1.0F);
    for (int i = 0; i < 400; ++i)
        levels.add(i == 205 ? loud.data() : second.data(), second.size(), 1);
    const auto heights = levels.levels();
    for (std::size_t i = 0; i < 40; ++i)
        EXPECT_DOUBLE_EQ(heights[i], i == 20 ? 1 : 0) << i;
}
