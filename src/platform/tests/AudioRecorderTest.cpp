#include "AudioRecorder.h"

#include "Awaiting.h"
#include "CallAudioRoutes.h"
#include "FullDisk.h"
#include "KilledDecoder.h"
#include "MediaDevices.h"
#include "MediaFailure.h"
#include "MediaFiles.h"
#include "TestSoundServer.h"

#include <QFile>
#include <QSignalSpy>
#include <QTemporaryDir>
#include <QTest>

using namespace std::chrono_literals;

class AudioRecorderTest : public testing::Test {
protected:
    AudioRecorderTest() { useMicrophone("audiotestsrc is-live=true"); }
    ~AudioRecorderTest() override { MediaDevices::current() = {}; }

    static void useMicrophone(const QByteArray& element) { MediaDevices::current().microphone = element; }

    QTemporaryDir folder;
    QString path = folder.filePath(QStringLiteral("voice.m4a"));
};

TEST_F(AudioRecorderTest, RecordsACompleteFileAndReportsItsLoudness) {
    AudioRecorder recorder;
    std::vector<double> levels;
    QObject::connect(&recorder, &AudioRecorder::levelMeasured,
                     [&](double decibels) { levels.push_back(decibels); });
    await(recorder.start(path));
    EXPECT_TRUE(recorder.isRecording());
    EVENTUALLY(levels.size() >= 10);
    const double seconds = recorder.seconds();
    EXPECT_GT(seconds, 0.7);
    for (const double level : levels)
        EXPECT_NEAR(level, -5, 2);

    const double length = await(recorder.stop());
    EXPECT_FALSE(recorder.isRecording());
    EXPECT_GE(length, seconds - 0.1);
    const auto sound = await(readSound(path));
    EXPECT_NEAR(sound.duration, length, 0.1);
}

TEST_F(AudioRecorderTest, RecordsTheDefaultMicrophoneOfTheDesktop) {
    if (QStandardPaths::findExecutable(QStringLiteral("pulseaudio")).isEmpty())
        GTEST_SKIP() << "PulseAudio is not installed here.";
    const TestSoundServer server;
    useMicrophone({});
    CallAudioRoutes routes;
    EVENTUALLY(routes.inputs.value().size() == 2);
    await(routes.select(QStringLiteral("voice"), true));
    AudioRecorder recorder;
    await(recorder.start(path));
    EXPECT_TRUE(recorder.isRecording());
}

TEST_F(AudioRecorderTest, KeepsTheRecordingWhenTheMicrophoneIsUnplugged) {
    for (const auto* microphone : {
             "audiotestsrc is-live=true num-buffers=20",                                // ends
             "audiotestsrc is-live=true ! identity error-after=20",                     // fails
             "audiotestsrc is-live=true num-buffers=20 ! concat name=c appsrc ! c. c.", // sends nothing more
         }) {
        useMicrophone(microphone);
        AudioRecorder recorder;
        QSignalSpy interruptions(&recorder, &AudioRecorder::interrupted);
        await(recorder.start(path));
        EVENTUALLY(interruptions.size() == 1);
        EXPECT_GT(await(recorder.stop()), 0.3) << microphone;
    }
}

TEST_F(AudioRecorderTest, KeepsTheRecordingWhenTheDiskIsFull) {
    for (const rlim_t room : {20'000, 0}) {
        const FullDisk disk(room);
        AudioRecorder recorder;
        QSignalSpy interruptions(&recorder, &AudioRecorder::interrupted);
        await(recorder.start(path));
        EXPECT_TRUE(QTest::qWaitFor([&] { return interruptions.size() == 1; }, 20'000));
        if (room > 0) {
            EXPECT_GT(await(recorder.stop()), 1);
            EXPECT_GT(await(readSound(path)).duration, 1);
        } else {
            EXPECT_THROW(await(recorder.stop()), FileFailure);
        }
    }
}

TEST_F(AudioRecorderTest, KeepsTheRecordingWhenTheDecoderIsKilled) {
    AudioRecorder recorder;
    await(recorder.start(path));
    KilledDecoder decoder;
    double length = 0;
    TaskScope scope;
    scope.start([&]() -> Task<> { length = co_await recorder.stop(); });
    decoder.kill();
    EVENTUALLY(length > 0);
}

TEST_F(AudioRecorderTest, FailsWithoutAMicrophone) {
    for (const auto* microphone : {"", "pulsesrc server=/nowhere", "filesrc location=/nowhere"}) {
        useMicrophone(microphone);
        AudioRecorder recorder;
        EXPECT_THROW(await(recorder.start(path)), MediaFailure) << microphone;
        EXPECT_FALSE(recorder.isRecording());
        EXPECT_EQ(await(recorder.stop()), 0);
    }
}

TEST_F(AudioRecorderTest, CanBeDeletedAtAnyMoment) {
    for (const auto time : {0ms, 30ms, 150ms}) {
        auto recorder = std::make_unique<AudioRecorder>();
        TaskScope scope;
        scope.start(recorder->start(path));
        const QDeadlineTimer deadline(time);
        EVENTUALLY(deadline.hasExpired());
        recorder.reset();
    }
}
