#include "Voices.h"

#include "Areas.h"
#include "Service.h"

#include <QProcess>

namespace service {

namespace {

struct Minutes {
    int minutes = 0;
};
BOOST_DESCRIBE_STRUCT(Minutes, (), (minutes))

const std::vector<Voice>& voices() {
    static const std::vector<Voice> voices{{"brook", "Brook", "Clear and friendly", "清晰友好", "f3"},
                                           {"alder", "Alder", "Calm and low", "沉稳低沉", "m3"},
                                           {"clove", "Clove", "Bright and quick", "明亮轻快", "f4"},
                                           {"dune", "Dune", "Deep and slow", "深沉缓慢", "m7"}};
    return voices;
}

QJsonValue list(const Service& service) {
    QJsonArray list;
    for (const auto& voice : voices()) {
        const auto sample = "https://" + service.server.host() + "/voices/" + voice.id;
        list.append(
            QJsonObject{{"id", voice.id},
                        {"name", voice.name},
                        {"description", QJsonObject{{"en", voice.english}, {"zh", voice.chinese}}},
                        {"sample_url", QJsonObject{{"en", sample + "/en.wav"}, {"zh", sample + "/zh.wav"}}}});
    }
    return QJsonObject{{"default_voice_id", voices().front().id}, {"voices", list}};
}

/// Samples are generated when a client requests them.
void sendSample(Service& service, const Request& request, const Reply& reply) {
    const auto& voice = voiceNamed(request.segment("voice"));
    const bool isChinese = request.segment("file") == "zh.wav";
    const auto text =
        isChinese ? "你好，我是" + voice.name + "。" : "Hello, I’m " + voice.name + ". This is how I sound.";
    auto* const speaker = new QProcess(&service.voices);
    QObject::connect(speaker, &QProcess::finished, speaker,
                     [speaker, reply] { reply.bytes(speaker->readAllStandardOutput(), "audio/wav"); });
    QObject::connect(speaker, &QProcess::stateChanged, speaker, [speaker](QProcess::ProcessState state) {
        if (state == QProcess::NotRunning)
            speaker->deleteLater();
    });
    speaker->start(service.voices.program,
                   {"--say", text, "--voice", voice.timbre, "--language", isChinese ? "zh" : "en"});
}

} // namespace

const Voice& voiceNamed(const QString& id) {
    const auto found = std::ranges::find(voices(), id, &Voice::id);
    return found == voices().end() ? voices().front() : *found;
}

void serveVoices(Service& service) {
    auto& api = service.api;
    const QByteArray live = "/voice/openai/live";
    api.route("GET", live + "/voices", [&](const Call&) { return list(service); });
    service.server.route("GET", "/voices/{voice}/{file}", [&](const Request& request, const Reply& reply) {
        sendSample(service, request, reply);
    });

    service.server.route(
        "POST", "/api/v1" + live + "/sessions", [&](const Request& request, const Reply& reply) {
            service.voices.begin(service.api.caller(request),
                                 bodyOf<VoiceSessions::SessionRequest>(request.json()), reply);
        });
    service.server.route("GET", "/api/v1" + live + "/sessions/{session}/events",
                         [&](const Request& request, const Reply& reply) {
                             const auto& session = service.voices.session(request.segment("session"),
                                                                          service.api.caller(request));
                             service.voices.listen(session, request.header("last-event-id"), reply.stream());
                         });
    const auto turn = [&](const Call& call) {
        service.voices.note(service.voices.session(call.segment("session"), call.caller),
                            call.body<VoiceSessions::Turn>());
        return QJsonObject();
    };
    api.route("POST", live + "/sessions/{session}/transcript", turn);
    api.route("POST", live + "/sessions/{session}/close", [&](const Call& call) {
        service.voices.close(service.voices.session(call.segment("session"), call.caller));
        return QJsonObject();
    });
    api.route("POST", live + "/attempts/{attempt}/close", [&](const Call& call) {
        const auto* session = service.voices.find(call.segment("attempt"), call.caller);
        if (!session)
            throw Refusal{404, "There is no such call."};
        service.voices.close(*session);
        return QJsonObject();
    });
    api.route("POST", "/voice/consume", [&](const Call& call) {
        service.voices.charge(call.caller, call.body<Minutes>().minutes);
        return QJsonObject();
    });
}

} // namespace service
