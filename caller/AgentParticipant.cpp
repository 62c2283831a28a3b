#include "AgentParticipant.h"

#include "Clock.h"

#include <QJsonDocument>
#include <QUuid>

namespace {

QString newId() {
    return QUuid::createUuid().toString(QUuid::WithoutBraces);
}

/// The shortest utterance that is treated as a request, in milliseconds.
constexpr int minRequestDuration = 1000;

} // namespace

AgentParticipant::AgentParticipant(const QJsonObject& role)
    : CallParticipant(role)
    , name(role["name"].toString()) {
    peer.openChannel("oai-events");
    connect(&peer, &CallPeer::channelOpened, this, &AgentParticipant::greet);
    connect(&peer, &CallPeer::channelClosed, this, &CallParticipant::leave);
    connect(&peer, &CallPeer::received, this, &AgentParticipant::receive);
    connect(&talker, &SpokenDialogue::heard, this, &AgentParticipant::reply);
    connect(&talker, &SpokenDialogue::saying, this, [this](const QString& words, int from, int to) {
        sendEvent({{"type", "session.output_transcript.delta"},
                   {"delta", words},
                   {"start_ms", from},
                   {"end_ms", to}});
    });
}

void AgentParticipant::sendEvent(QJsonObject event) {
    event["event_id"] = newId();
    peer.send(QJsonDocument(event).toJson(QJsonDocument::Compact));
}

void AgentParticipant::greet() {
    sendEvent({{"type", "session.started"}});
    say("Hello %1, this is " + name + ". What can I do for you?");
}

void AgentParticipant::receive(const QByteArray& text) {
    const auto event = QJsonDocument::fromJson(text).object();
    if (event["type"] == "session.close") {
        sendEvent({{"type", "session.closed"}});
        // The other side hangs up when it has received this.
        leaveAfter(2s);
    } else if (event["type"] == "session.commentary.append") {
        auto content = event["content"].toString();
        if (content.startsWith("Vyn update ("))
            content = content.section('\n', 1);
        say(content);
    }
}

void AgentParticipant::reply(int from, int to) {
    static const QStringList promises{"I’m on it.", "Let me have a look.", "One moment, please."};
    static const QStringList nods{"All right.", "Good."};
    const int length = to - from;
    const int seconds = std::max((length + 500) / 1000, 1);
    const auto words =
        seconds == 1 ? "(1 second of speech)" : QStringLiteral("(%1 seconds of speech)").arg(seconds);
    sendEvent(
        {{"type", "session.input_transcript.delta"}, {"delta", words}, {"start_ms", from}, {"end_ms", to}});
    const bool isRequest = length >= minRequestDuration;
    if (isRequest)
        sendEvent({{"type", "session.delegation.created"},
                   {"offset_ms", to},
                   {"delegation", QJsonObject{{"id", newId()}, {"target", "client"}}}});
    const auto& answers = isRequest ? promises : nods;
    say(answers[replies++ % answers.size()]);
}

#include "moc_AgentParticipant.cpp"
