#include "ChatHistory.h"
#include "MediaCache.h"
#include "MediaChat.h"
#include "MediaDevices.h"
#include "MediaElements.h"
#include "RecentChats.h"
#include "SharedPromise.h"
#include "Speech.h"
#include "ViewTest.h"

using namespace std::chrono_literals;
using service::Fault;

namespace {

/// A voice message that Hana has sent.
class VoiceMessageTest : public ViewTest, protected MediaChat {
protected:
    VoiceMessageTest() {
        MediaDevices::current().loudspeaker = "fakesink sync=true";
        talk.sendFile("hana", 1h, "voice", "Second batch.m4a");
        load();
    }
    ~VoiceMessageTest() override {
        show("Item {}");
        SpeechRecogniser::current() = {};
        MediaDevices::current() = {};
    }

    void showMessage() {
        const auto element =
            mediaElements(*conversation->history.rows().back(), *conversation).front().toMap();
        EXPECT_EQ(element["kind"], "voice");
        view = show(R"(Rectangle {
                id: view
                required property Conversation conversation
                required property var element
                width: 420; height: 360
                color: Theme.content
                VoiceMessage {
                    x: 20; y: 20
                    conversation: view.conversation
                    media: view.element.media
                    name: view.element.name
                    attachment: view.element.attachment
                    widest: 300
                }
            })",
                    {{"conversation", QVariant::fromValue(conversation.get())}, {"element", element}});
    }

    QQuickItem* view = nullptr;
};

} // namespace

TEST_F(VoiceMessageTest, CanBePlayedAfterTheDownload) {
    nora.service.server.fault("GET", "/media/{id}", {.kind = Fault::refused, .times = 1});
    showMessage();
    EVENTUALLY(named("Retry audio"));
    EXPECT_FALSE(named("Transcribe"));
    // When scrolling creates the row again, it doesn't repeat the failed download.
    showMessage();
    EVENTUALLY(named("Retry audio"));
    click(named("Retry audio"));
    EVENTUALLY(named("Play voice message"));
    save("voice message");
    click(named("Play voice message"));
    EVENTUALLY(named("Pause voice message"));

    // The playback continues if the same recording gets another URL.
    auto element = view->property("element").toMap();
    auto media = element["media"].value<ChatMediaItem>();
    media.part.url = "https://files.example/again";
    element["media"] = QVariant::fromValue(media);
    view->setProperty("element", element);
    EXPECT_TRUE(named("Pause voice message"));

    // Closing the window stops the playback, because the person couldn't stop it any more.
    window.close();
    window.show();
    EVENTUALLY(named("Play voice message"));
}

TEST_F(VoiceMessageTest, IsDownloadedAfterAnOutage) {
    ManualClock clock;
    nora.service.server.fault("GET", "/media/{id}", {.kind = Fault::refused, .status = 503});
    showMessage();
    EVENTUALLY(named("Retry audio"));
    nora.service.server.removeFault("GET", "/media/{id}");
    EVENTUALLY((clock.advance(1s), named("Play voice message")));
    EXPECT_FALSE(named("Retry audio"));
}

TEST_F(VoiceMessageTest, CanBePlayedAfterAFailure) {
    MediaDevices::current().loudspeaker = "pulsesink server=/nowhere";
    showMessage();
    EVENTUALLY(named("Play voice message"));
    click(named("Play voice message"));
    EVENTUALLY(named("Retry audio"));
    MediaDevices::current().loudspeaker = "fakesink sync=true";
    click(named("Retry audio"));
    EVENTUALLY(named("Play voice message"));
    click(named("Play voice message"));
    EVENTUALLY(named("Pause voice message"));
}

TEST_F(VoiceMessageTest, CanBeConvertedToText) {
    const SharedPromise<QString> answer;
    SpeechRecogniser::current() = {
        .transcribe = [answer](QString, QLocale) -> Task<QString> { co_return co_await answer; },
        .languages = []() -> Task<std::vector<QLocale>> { co_return {QLocale("sv_SE"), QLocale("de_DE")}; }};
    showMessage();
    click(named("Transcribe"));
    EVENTUALLY(named("Transcribing…"));
    answer.resolve("The second batch came out of the kiln this morning. The teal ones are lovely.");
    EVENTUALLY(named("Copy"));
    save("transcript");
    // The list of languages has the focus once the popover is open.
    EVENTUALLY(focusName() == "Spoken language");
    press(Qt::Key_Space);
    EVENTUALLY(named("German (Germany)"));
    press(Qt::Key_Escape);

    // Deleting the downloads also closes the text.
    conversation->get<MediaCache>().stopDownloads(*RecentChats::of(conversation->session), {},
                                                  DownloadKind::audio);
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Copy"));
}
