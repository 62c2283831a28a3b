#include "CallVoices.h"
#include "ChatStore.h"
#include "KeyValueStore.h"
#include "MediaDevices.h"
#include "SignedInUser.h"
#include "ViewTest.h"

#include <QFile>

using service::Fault;

namespace {

const QByteArray voicesRoute = "/api/v1/voice/openai/live/voices";

class CallVoicePickerTest : protected SignedInUser, public ViewTest {
protected:
    CallVoicePickerTest() {
        service.server.route("GET", "/sample", [](const service::Request&, const service::Reply& reply) {
            QFile sample("service/samples/Whistled tune.m4a");
            sample.open(QFile::ReadOnly);
            reply.bytes(sample.readAll(), "audio/mp4");
        });
        service.server.route(
            "GET", voicesRoute,
            [this](const service::Request&, const service::Reply& reply) { reply.json(voices()); });
    }
    ~CallVoicePickerTest() override { show("Item {}"); }

    QJsonObject voices() const {
        const auto voice = [&](const QString& name, const QString& sample) {
            const QJsonObject address{{"en", sample}, {"zh", sample}};
            return QJsonObject{{"id", name.toLower()},
                               {"name", name},
                               {"description", QJsonObject{{"en", name + " speaks"}, {"zh", name + "说话"}}},
                               {"sample_url", address}};
        };
        return {{"default_voice_id", "linden"},
                {"voices", QJsonArray{voice("Alder", "http://plain.example"),
                                      voice("Linden", "https://" + service.server.host() + "/sample")}}};
    }
    void open(const QString& assistant) {
        show("Item { id: root; width: 400; height: 300; required property ChatStore store;"
             "CallVoicePicker { store: root.store; assistant: '" +
                 assistant + "' } }",
             {{"store", QVariant::fromValue(&session().get<ChatStore>())}});
    }
    void choose(const QString& name) {
        EVENTUALLY(named(name));
        picture();
        click(named(name));
    }
    void chooseVoice(const QString& name) {
        EVENTUALLY((press(Qt::Key_Tab), focusName() == "Call voice"));
        press(Qt::Key_Space);
        choose(name);
    }
    std::optional<QString> stored(const QString& assistant) {
        return KeyValueStore::standard().value<QString>(CallVoices::key(session().account.id, assistant));
    }
};

} // namespace

TEST_F(CallVoicePickerTest, StoresTheVoiceOfEachAgent) {
    service.server.fault("GET", voicesRoute, {.kind = Fault::refused, .times = 1});
    open("atlas");
    choose("Retry");
    chooseVoice("Alder");
    EVENTUALLY(stored("atlas") == "alder");
    // The sample of this voice has no https URL, so there is no preview.
    EVENTUALLY(!named("Preview voice"));
    open("scout");
    EVENTUALLY(named("Preview voice"));
    EXPECT_EQ(stored("scout"), std::nullopt);
}

TEST_F(CallVoicePickerTest, ReplacesAVoiceThatIsNoLongerOffered) {
    KeyValueStore::standard().setValue<QString>(CallVoices::key(session().account.id, "atlas"), "willow");
    open("atlas");
    EVENTUALLY(named("Preview voice"));
    EXPECT_EQ(stored("atlas"), "");
}

TEST_F(CallVoicePickerTest, PlaysThePreviewUntilItEnds) {
    MediaDevices::current().loudspeaker = "fakesink";
    open("atlas");
    choose("Preview voice");
    EVENTUALLY(named("Stop preview"));
    EVENTUALLY(named("Preview voice"));
    choose("Preview voice");
    chooseVoice("Alder");
    EVENTUALLY(!named("Stop preview"));
    MediaDevices::current().loudspeaker = "pulsesink";
}

TEST_F(CallVoicePickerTest, ReportsThatASampleCannotBePlayed) {
    service.server.fault("GET", "/sample", {.kind = Fault::refused, .times = 1});
    open("atlas");
    choose("Preview voice");
    EVENTUALLY(named("Couldn’t play the preview.") && named("Preview voice"));
    service.server.fault("GET", "/sample", {.kind = Fault::truncated, .times = 1});
    choose("Preview voice");
    EVENTUALLY(named("Couldn’t play the preview.") && named("Preview voice"));
    picture();
}

TEST(CallVoices, DescribesVoicesInThePersonsLanguage) {
    const CallVoices::Localized text{"calm", "平静"};
    const auto before = qgetenv("LC_ALL");
    qputenv("LC_ALL", "zh_CN.UTF-8");
    EXPECT_EQ(text.text(), "平静");
    qputenv("LC_ALL", "pt_PT.UTF-8");
    EXPECT_EQ(text.text(), "calm");
    qputenv("LC_ALL", before);
}
