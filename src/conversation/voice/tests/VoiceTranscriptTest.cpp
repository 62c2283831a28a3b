#include "VoiceTranscript.h"

#include "Awaiting.h"
#include "Files.h"
#include "RunningProgram.h"

#include <QFile>
#include <QSignalSpy>
#include <QTemporaryDir>

namespace {

/// A recogniser whose results are set by the tests.
struct Recogniser {
    std::vector<std::pair<QLocale, SharedPromise<QString>>> calls;

    operator SpeechRecogniser() {
        return {.transcribe = [this](QString, QLocale language) -> Task<QString> {
                    const SharedPromise<QString> answer;
                    calls.emplace_back(language, answer);
                    co_return co_await answer;
                },
                .languages = []() -> Task<std::vector<QLocale>> {
                    co_return {QLocale("sv_SE"), QLocale("de_DE")};
                }};
    }
};

class VoiceTranscriptTest : public testing::Test {
protected:
    VoiceTranscript::Message message() {
        return {.file = []() -> Task<QString> { co_return "voice.m4a"; },
                .isAvailable = [this] { return available; }};
    }

    bool available = true;
    Recogniser recogniser;
};

} // namespace

TEST_F(VoiceTranscriptTest, ShowsTheTextInTheSelectedLanguage) {
    VoiceTranscript transcript(message(), recogniser);
    EVENTUALLY(recogniser.calls.size() == 1);
    transcript.readIn(QLocale("de_DE"));
    EVENTUALLY(recogniser.calls.size() == 2);
    EXPECT_EQ(recogniser.calls[1].first, QLocale("de_DE"));
    recogniser.calls[0].second.resolve("Too late");
    recogniser.calls[1].second.resolve(" Guten Tag ");
    EVENTUALLY(!transcript.working);
    EXPECT_EQ(transcript.text, " Guten Tag ");
    EXPECT_EQ(transcript.languages.value(), (QList{QLocale("de_DE"), QLocale("sv_SE")}));
}

TEST_F(VoiceTranscriptTest, ShowsWhyThereIsNoText) {
    VoiceTranscript transcript(message(), recogniser);
    EVENTUALLY(recogniser.calls.size() == 1);
    recogniser.calls[0].second.resolve(" \n");
    EVENTUALLY(!transcript.working);
    EXPECT_EQ(transcript.error, QStringLiteral("No speech detected."));

    // The person may also select the same language again.
    transcript.readIn(transcript.language);
    EXPECT_TRUE(transcript.error.value().isEmpty());
    EVENTUALLY(recogniser.calls.size() == 2);
    recogniser.calls[1].second.fail(std::make_exception_ptr(std::runtime_error("model")));
    EVENTUALLY(!transcript.working);
    EXPECT_EQ(transcript.error, QStringLiteral("Couldn’t transcribe. Try again."));
}

TEST_F(VoiceTranscriptTest, ClosesWhenTheMessageIsNotAvailableAnyMore) {
    VoiceTranscript transcript(message(), recogniser);
    QSignalSpy closed(&transcript, &VoiceTranscript::closed);
    EVENTUALLY(recogniser.calls.size() == 1);
    available = false;
    recogniser.calls[0].second.resolve("Secret");
    EVENTUALLY(closed.size() == 1);
    EXPECT_TRUE(transcript.text.value().isEmpty());
}

TEST(SpeechProgram, PrintsTheSpokenText) {
    const QTemporaryDir folder;
    const auto program = folder.filePath("recogniser");
    const auto write = [&](const QByteArray& script) {
        Files::write(program, "#!/bin/sh\n" + script);
        QFile::setPermissions(program, QFile::ReadOwner | QFile::ExeOwner);
    };
    const auto read = [&](const QLocale& language = QLocale("de_AT")) {
        return await(transcribe(SpeechRecogniser::ofProgram(program), "/tmp/a voice.m4a", language));
    };
    write("echo \"$1 in $2\"");
    EXPECT_EQ(read(), "/tmp/a voice.m4a in de-AT");
    EXPECT_EQ(read(QLocale::c()), "/tmp/a voice.m4a in en-US");
    write("exit 0");
    EXPECT_THROW(read(), SpeechFailure);
    write("echo half; exit 1");
    EXPECT_THROW(read(), ProgramFailure);
}
