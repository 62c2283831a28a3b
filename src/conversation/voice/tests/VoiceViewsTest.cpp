#include "Awaiting.h"
#include "MediaDevices.h"
#include "PartRegistry.h"
#include "ViewTest.h"
#include "VoicePlayerModel.h"
#include "VoiceRecorder.h"

#include <QFile>
#include <QSignalSpy>
#include <QTemporaryDir>
#include <QTest>

class VoiceViewsTest : public ViewTest {
protected:
    VoiceViewsTest() {
        MediaDevices::current() = {.microphone = "audiotestsrc is-live=true",
                                   .loudspeaker = "fakesink sync=true"};
    }
    ~VoiceViewsTest() override { MediaDevices::current() = {}; }

    void showRecorder(const std::shared_ptr<VoiceRecorder>& recorder) {
        show(QStringLiteral("VoiceRecorderView { width: 400 }"),
             {{QStringLiteral("recorder"), QVariant::fromValue(recorder.get())}});
        recorder->record();
    }
    /// Records for a moment, and returns the path of the file.
    QString record() {
        AudioRecorder recorder;
        await(recorder.start(file));
        EVENTUALLY(recorder.seconds() > 0.8);
        EXPECT_GT(await(recorder.stop()), 0.8);
        return file;
    }

    QTemporaryDir folder;
    const QString file = folder.filePath(QStringLiteral("Voice.m4a"));
};

TEST_F(VoiceViewsTest, RecordsAVoiceMessage) {
    const auto recorder = makeSharedDeletedLater<VoiceRecorder>(VoiceRecorder::Message, file);
    QSignalSpy recorded(recorder.get(), &VoiceRecorder::recorded);
    showRecorder(recorder);
    EXPECT_TRUE(named(QStringLiteral("Starting microphone…")));
    EVENTUALLY(recorder->levels.value().size() > 15);
    EXPECT_NEAR(recorder->levels.value().last(), 0.75, 0.1);
    save(QStringLiteral("recording"));
    click(named(QStringLiteral("Stop recording")));
    EVENTUALLY(recorded.size() == 1);
    EXPECT_GT(recorded[0][0].toDouble(), 0.3);
    EXPECT_TRUE(QFile::exists(file));
}

TEST_F(VoiceViewsTest, DiscardingDeletesTheFile) {
    for (const bool wait : {true, false}) {
        auto recorder = makeSharedDeletedLater<VoiceRecorder>(VoiceRecorder::Message, file);
        QSignalSpy discarded(recorder.get(), &VoiceRecorder::discarded);
        showRecorder(recorder);
        if (wait)
            EVENTUALLY(recorder->state == VoiceRecorder::Recording);
        press(Qt::Key_Escape);
        EXPECT_EQ(discarded.size(), 1);
        show(QStringLiteral("Item {}"));
        recorder.reset();
        EVENTUALLY(!QFile::exists(file));
    }
}

TEST_F(VoiceViewsTest, AnotherWindowEndsAVoiceMessageButNotADictation) {
    for (const auto purpose : {VoiceRecorder::Message, VoiceRecorder::Dictation}) {
        const auto recorder = makeSharedDeletedLater<VoiceRecorder>(purpose, file);
        QSignalSpy recorded(recorder.get(), &VoiceRecorder::recorded);
        showRecorder(recorder);
        EVENTUALLY(recorder->seconds > 0.3);
        QQuickWindow other;
        other.show();
        other.requestActivate();
        if (purpose == VoiceRecorder::Message) {
            EVENTUALLY(recorded.size() == 1);
        } else {
            const double seconds = recorder->seconds;
            EVENTUALLY(recorder->seconds > seconds + 0.2);
        }
        show(QStringLiteral("Item {}"));
    }
}

TEST_F(VoiceViewsTest, ClosingTheChatFinishesAVoiceMessage) {
    const auto recorder = makeSharedDeletedLater<VoiceRecorder>(VoiceRecorder::Message, file);
    QSignalSpy recorded(recorder.get(), &VoiceRecorder::recorded);
    showRecorder(recorder);
    EVENTUALLY(recorder->seconds > 0.3);
    await(recorder->finish());
    EXPECT_EQ(recorded.size(), 1);
    show(QStringLiteral("Item {}"));
}

TEST_F(VoiceViewsTest, AFailedDictationCanBeRetried) {
    int calls = 0;
    const SpeechRecogniser recogniser{
        .transcribe = [&](QString, QLocale) -> Task<QString> { co_return ++calls == 1 ? "" : " Hello "; }};
    const auto recorder = makeSharedDeletedLater<VoiceRecorder>(VoiceRecorder::Dictation, file, recogniser);
    QSignalSpy transcribed(recorder.get(), &VoiceRecorder::transcribed);
    showRecorder(recorder);
    EVENTUALLY(recorder->seconds > 0.3);
    recorder->stop();
    EVENTUALLY(recorder->state == VoiceRecorder::Failed);
    EXPECT_TRUE(named(QStringLiteral("No speech detected.")));
    click(named(QStringLiteral("Retry")));
    EVENTUALLY(transcribed.size() == 1);
    EXPECT_EQ(transcribed[0][0], QStringLiteral(" Hello "));
    show(QStringLiteral("Item {}"));
}

TEST_F(VoiceViewsTest, ReportsAMissingMicrophone) {
    MediaDevices::current().microphone = "pulsesrc server=/nowhere";
    const auto recorder = makeSharedDeletedLater<VoiceRecorder>(VoiceRecorder::Message, file);
    showRecorder(recorder);
    EVENTUALLY(named(QStringLiteral("Couldn’t start the microphone. Check your audio input.")));
    show(QStringLiteral("Item {}"));
}

TEST_F(VoiceViewsTest, PlaysARecordingAndReturnsToItsBeginning) {
    auto* row = show(QStringLiteral("VoicePlayer { width: 240; expected: \"0:01\" }"),
                     {{QStringLiteral("file"), record()}});
    EXPECT_TRUE(named(QStringLiteral("0:01")));
    EVENTUALLY(named(QStringLiteral("Play voice message")));
    auto* model = row->findChild<VoicePlayerModel*>();

    // Click in the middle of the waveform while the playback is paused.
    QTest::mouseClick(&window, Qt::LeftButton, {}, {110, 13});
    EXPECT_GT(model->elapsed, 0.2);
    EXPECT_FALSE(model->playing);
    click(named(QStringLiteral("Play voice message")));
    EVENTUALLY(named(QStringLiteral("Pause voice message")));
    EVENTUALLY(model->elapsed > 0.6);
    save(QStringLiteral("playing"), window);
    EVENTUALLY(!model->playing);
    EXPECT_EQ(model->elapsed, 0);
    EXPECT_FALSE(model->failed);
}

TEST_F(VoiceViewsTest, AMissingRecordingCanBeRetried) {
    const QString path = folder.filePath(QStringLiteral("missing.m4a"));
    show(QStringLiteral("VoicePlayer { width: 240 }"), {{QStringLiteral("file"), path}});
    EVENTUALLY(named(QStringLiteral("Retry audio")));
    ASSERT_TRUE(QFile::copy(record(), path));
    save(QStringLiteral("retry"));
    click(named(QStringLiteral("Retry audio")));
    EVENTUALLY(named(QStringLiteral("Play voice message")));
}
