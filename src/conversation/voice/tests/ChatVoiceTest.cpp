#include "ChatVoice.h"
#include "ChatDraft.h"
#include "Files.h"
#include "KeyValueStore.h"
#include "KilledDecoder.h"
#include "MediaDevices.h"
#include "SampleFiles.h"
#include "SignedInUser.h"
#include "ViewTest.h"

#include <QTest>

namespace {

/// Nora records voice messages for Omar.
class ChatVoiceTest : public ViewTest {
protected:
    ChatVoiceTest() {
        MediaDevices::current() = {.microphone = "audiotestsrc is-live=true",
                                   .loudspeaker = "fakesink sync=true"};
    }
    ~ChatVoiceTest() override {
        show("Item {}");
        MediaDevices::current() = {};
        SpeechRecogniser::current() = {};
    }

    void open() { open(nora.session()); }
    void open(const Session& session) {
        omar = makeSharedDeletedLater<Conversation>(
            Chat{.conversationId = nora.service.direct("nora", "omar"), .type = "direct", .title = "Omar"},
            session);
        show("MessageComposer { width: 600; height: 400; Component.onCompleted: Theme.reducedMotion = true }",
             {{"conversation", QVariant::fromValue(omar.get())}});
    }
    /// Each answer is the text of one recording.
    void recognise(QStringList answers) {
        texts = std::move(answers);
        SpeechRecogniser::current().transcribe = [this](QString, QLocale) -> Task<QString> {
            co_return texts.isEmpty() ? QString() : texts.takeFirst();
        };
    }
    void speak() {
        EVENTUALLY(named("Stop recording"));
        EVENTUALLY(omar->get<ChatVoice>().recorder.value()->seconds > 0.3);
        picture();
    }
    const Draft& draft() const { return omar->draft.saved(); }

    SignedInUser nora;
    QStringList texts;
    std::shared_ptr<Conversation> omar;
};

} // namespace

TEST_F(ChatVoiceTest, AVoiceMessageCanBePlayedBeforeItIsSent) {
    open();
    click(named("Record voice message"));
    speak();
    press(Qt::Key_Return);
    EVENTUALLY(named("Send voice message"));
    ASSERT_TRUE(draft().voicePreview());
    EXPECT_GT(*draft().voicePreview()->recordedSeconds, 0.2);
    EXPECT_FALSE(named("Convert to Text"));
    EXPECT_FALSE(named("Message Omar"));
    EXPECT_EQ(focusName(), "Send voice message");
    EVENTUALLY(named("Play voice message"));
    const auto file = draft().voicePreview()->url.toLocalFile();
    picture();
    click(named("Discard recording"));
    EXPECT_TRUE(draft().empty());
    EXPECT_FALSE(QFile::exists(file));
    EXPECT_EQ(focusName(), "Message Omar");
}

TEST_F(ChatVoiceTest, ASecondClickOnSendDoesNotStartARecording) {
    open();
    type("Hi");
    auto* const button = named("Send");
    const auto place = button->mapToScene({button->width() / 2, button->height() / 2}).toPoint();
    clickOnce(button);
    EXPECT_TRUE(omar->draft.enqueue());
    picture();
    QTest::lastMouseTimestamp -= QTest::mouseDoubleClickInterval; // no pause between the clicks
    QTest::mouseClick(&window, Qt::LeftButton, {}, place);
    QTest::mouseClick(&window, Qt::LeftButton, {}, place);
    EXPECT_FALSE(omar->get<ChatVoice>().recorder.value());
    EVENTUALLY((click(named("Record voice message")), omar->get<ChatVoice>().recorder.value()));
}

TEST_F(ChatVoiceTest, LeavingTheChatSavesTheRecordingInTheDraft) {
    open();
    click(named("Record voice message"));
    speak();
    show("Item {}");
    EVENTUALLY(draft().voicePreview());
    EXPECT_FALSE(omar->get<ChatVoice>().recorder.value());
}

TEST_F(ChatVoiceTest, KeepsTheRecordingWhenTheUserLosesAccess) {
    open();
    click(named("Record voice message"));
    speak();
    omar->accessDenied = true;
    show("Item {}");
    EVENTUALLY(draft().voicePreview());
    EXPECT_TRUE(QFile::exists(draft().voicePreview()->url.toLocalFile()));
}

TEST_F(ChatVoiceTest, KeepsTheRecordingWhenTheAccountChanges) {
    const auto session = nora.restart();
    open(session);
    click(named("Record voice message"));
    speak();
    const auto place = ChatDraft::key(session.account.id, omar->id());
    nora.restart();
    show("Item {}");
    omar.reset();
    const auto stored = [&] { return KeyValueStore::standard().value<Draft>(place); };
    EVENTUALLY(stored() && stored()->voicePreview());
    EXPECT_TRUE(QFile::exists(stored()->voicePreview()->url.toLocalFile()));
}

TEST_F(ChatVoiceTest, RecoversTheRecordingAfterTheProgramWasKilled) {
    open();
    click(named("Record voice message"));
    speak();
    const auto place = ChatDraft::key(nora.session().account.id, omar->id());
    auto found = KeyValueStore::standard().value<Draft>(place);
    ASSERT_TRUE(found && found->voicePreview());
    // Copy what a restart would find after the first piece of the recording was written.
    EVENTUALLY(omar->get<ChatVoice>().recorder.value()->seconds > 2.5);
    auto left = Attachment::recording();
    const auto file = left.url.toLocalFile();
    ASSERT_TRUE(QFile::copy(found->files[0].url.toLocalFile(), file));
    left.recordedSeconds = found->files[0].recordedSeconds;
    found->files = {left};
    click(named("Discard recording"));
    EXPECT_FALSE(KeyValueStore::standard().data(place));
    for (const bool isPlayable : {true, false}) {
        KeyValueStore::standard().setValue(place, *found);
        open();
        EVENTUALLY(draft().empty() != isPlayable && (!isPlayable || draft().files[0].recordedSeconds > 0.9));
        picture();
        EXPECT_EQ(bool(named("Send voice message")), isPlayable);
        show("Item {}");
        QFile::remove(file);
    }
}

TEST_F(ChatVoiceTest, KeepsAnInterruptedRecordingWhenTheDecoderIsKilled) {
    auto left = Attachment::recording();
    left.recordedSeconds = 0;
    const auto file = left.url.toLocalFile();
    Files::write(file, service::SampleFiles::read("Second batch.m4a"));
    KeyValueStore::standard().setValue(
        ChatDraft::key(nora.session().account.id, nora.service.direct("nora", "omar")),
        Draft{.files = {left}});
    KilledDecoder decoder;
    open();
    decoder.kill();
    EVENTUALLY(named("Play voice message") || named("Retry audio"));
    EXPECT_TRUE(QFile::exists(file));
    EXPECT_TRUE(named("Send voice message"));
}

TEST_F(ChatVoiceTest, ANewRecordingDeletesOldOnesThatBelongToNoDraft) {
    const auto forgotten = Attachment::recording();
    auto known = Attachment::recording();
    known.recordedSeconds = 2;
    for (const auto& recording : {forgotten, known}) {
        QFile file(recording.url.toLocalFile());
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        file.setFileTime(QDateTime::currentDateTime().addDays(-2), QFile::FileModificationTime);
    }
    open();
    omar->draft.stage(known);
    Attachment::recording();
    EXPECT_FALSE(QFile::exists(forgotten.url.toLocalFile()));
    EXPECT_TRUE(QFile::exists(known.url.toLocalFile()));
}

TEST_F(ChatVoiceTest, EachWindowOfAChatHasAComposerOfItsOwn) {
    const SharedPromise<QString> answer;
    SpeechRecogniser::current().transcribe = [answer](QString, QLocale) -> Task<QString> {
        co_return co_await answer;
    };
    open();
    auto* const windows = show(R"(
        Item {
            id: windows
            required property Conversation conversation
            property alias other: other.active
            width: 600; height: 400
            Component.onCompleted: Theme.reducedMotion = true
            MessageComposer { width: 600; height: 200; conversation: windows.conversation }
            Loader {
                id: other
                y: 200
                sourceComponent: MessageComposer { width: 600; height: 200; conversation: windows.conversation }
            }
        })",
                               {{"conversation", QVariant::fromValue(omar.get())}});
    auto& voice = omar->get<ChatVoice>();
    const auto choose = [&](const QString& entry) {
        click(named("Voice input"));
        EVENTUALLY(named(entry));
        picture();
        click(named(entry));
        speak();
    };
    choose("Dictate");
    EXPECT_TRUE(named("Message Omar"));
    windows->setProperty("other", false);
    runReadyTasks();
    EXPECT_TRUE(voice.recorder.value());
    click(named("Discard recording"));

    windows->setProperty("other", true);
    choose("Record voice message");
    click(named("Stop recording"));
    EVENTUALLY(named("Convert to Text"));
    picture();
    click(named("Convert to Text"));
    EVENTUALLY(voice.converting);
    windows->setProperty("other", false);
    answer.resolve("See you on Thursday");
    EVENTUALLY(draft().text == "See you on Thursday");
}

TEST_F(ChatVoiceTest, ARecordingCanBeConvertedToTextAndBack) {
    recognise({" ", "See you on Thursday"});
    open();
    click(named("Voice input"));
    EVENTUALLY(named("Dictate"));
    picture();
    click(named("Record voice message"));
    speak();
    click(named("Stop recording"));
    EVENTUALLY(named("Convert to Text"));
    picture();
    click(named("Convert to Text"));
    EVENTUALLY(omar->draft.error.value() == "No speech detected.");
    picture();
    click(named("Convert to Text"));
    EVENTUALLY(draft().text == "See you on Thursday");
    EXPECT_EQ(focusName(), "Message Omar");
    type("!");
    picture();
    click(named("Use Recording"));
    EXPECT_TRUE(draft().voicePreview());
    picture();
    click(named("Convert to Text"));
    EVENTUALLY(draft().text.contains('!'));
}

TEST_F(ChatVoiceTest, TheNextRecordingDoesNotWaitForTheTextOfADiscardedOne) {
    const SharedPromise<QString> never;
    SpeechRecogniser::current().transcribe = [never](QString, QLocale) -> Task<QString> {
        co_return co_await never;
    };
    open();
    for (int time = 0; time < 2; ++time) {
        omar->get<ChatVoice>().record();
        speak();
        click(named("Stop recording"));
        EVENTUALLY(named("Convert to Text"));
        picture();
        click(named("Convert to Text"));
        EVENTUALLY(named("Transcribing…"));
        click(named("Discard recording"));
        EVENTUALLY(draft().empty());
    }
}

TEST_F(ChatVoiceTest, LeavingTheChatDiscardsADictation) {
    const SharedPromise<QString> answer;
    SpeechRecogniser::current().transcribe = [answer](QString, QLocale) -> Task<QString> {
        co_return co_await answer;
    };
    open();
    type("Hello ");
    omar->get<ChatVoice>().dictate();
    speak();
    click(named("Stop recording"));
    EVENTUALLY(named("Transcribing…"));
    show("Item {}");
    EVENTUALLY(!omar->get<ChatVoice>().recorder.value());
    answer.resolve("words");
    runReadyTasks();
    EXPECT_EQ(draft().text, "Hello ");
}

TEST_F(ChatVoiceTest, InsertsDictatedTextAtTheCaret) {
    recognise({"brave ", "late"});
    open();
    type("Hello world");
    for (int step = 0; step < 5; ++step)
        press(Qt::Key_Left);
    for (const QString text : {"Hello braveworld", "changed"}) {
        click(named("Voice input"));
        EVENTUALLY(named("Dictate"));
        picture();
        click(named("Dictate"));
        speak();
        if (text == "changed")
            omar->draft.setEditor({.text = text});
        press(Qt::Key_Space);
        EVENTUALLY(focusName() == "Message Omar");
        EXPECT_EQ(draft().text, text);
    }
    EXPECT_EQ(omar->draft.error.value(), "The draft changed. Dictation was canceled.");
    EXPECT_TRUE(draft().files.empty());
}
