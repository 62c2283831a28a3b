#include "VynVoice.h"

#include "CallPeer.h"
#include "CallVoices.h"
#include "ChatEvents.h"
#include "KeyValueStore.h"
#include "LiveCallEventParser.h"
#include "NetworkError.h"
#include "PendingVoiceCalls.h"

#include <cmath>

namespace {

constexpr auto speechPause = 250ms;

/// The response to a request to the agent's chat.
struct Dispatch {
    QString messageId;
    std::optional<QString> dispatchStatus;
    std::optional<QString> dispatchError;
};
BOOST_DESCRIBE_STRUCT(Dispatch, (), (messageId, dispatchStatus, dispatchError))

} // namespace

VynVoice::VynVoice(Session session, QString conversation, QString assistant)
    : session(std::move(session))
    , conversation(std::move(conversation))
    , assistant(std::move(assistant)) {}

VynVoice::~VynVoice() {
    finish();
}

void VynVoice::checkActive() const {
    if (!isActive())
        throw Interrupted();
}

Task<> VynVoice::connect(std::shared_ptr<CallPeer> peer) {
    this->peer = peer;
    QObject::connect(peer.get(), &CallPeer::received, this, &VynVoice::receive);
    QObject::connect(peer.get(), &CallPeer::channelClosed, this, [this] {
        if (isActive())
            Q_EMIT ended(tr("Voice connection closed"));
    });
    peer->openChannel("oai-events");
    const auto offer = co_await peer->voiceOffer();
    checkActive();

    closeToken = *session.token();
    attempt = QUuid::createUuid();
    auto& pending = session.get<PendingVoiceCalls>();
    // Store the attempt first, so that the service will close the session whatever happens next.
    co_await pending.begin(attempt);
    checkActive();
    const auto answer = co_await session.read<LiveSessionResponse>(
        APIRequest("/voice/openai/live/sessions", HTTPMethod::post).json(startRequest(offer)));
    checkActive();
    if (answer.transport.type != u"webrtc" || answer.transport.sdp.isEmpty() ||
        !PendingVoiceCall::isLiveID(answer.session.id))
        throw NetworkError(NetworkError::Kind::invalidResponse);
    closeToken = *session.token();
    liveID = answer.session.id;
    savePending();
    co_await peer->apply(answer.transport.sdp);
}

QJsonObject VynVoice::startRequest(const QString& offer) const {
    QJsonObject request{{"sdp", offer},
                        {"conversation_id", conversation},
                        {"assistant_id", assistant},
                        {"attempt_id", attempt.toString(QUuid::WithoutBraces)}};
    const auto voice =
        KeyValueStore::standard().value<QString>(CallVoices::key(session.account.id, assistant));
    if (voice && !voice->isEmpty())
        request["voice"] = *voice;
    return request;
}

void VynVoice::mute(bool muted) {
    this->muted = muted;
    if (live)
        control(muted ? "session.input_audio.mute" : "session.input_audio.unmute");
}

void VynVoice::finish() {
    if (std::exchange(finished, true))
        return;
    scope.cancelAll();
    if (peer) {
        // Don't release the peer, because one of its signals may have called this function.
        control("session.close");
        peer->disconnect(this);
    }
    if (!closeToken.isEmpty())
        session.get<PendingVoiceCalls>().finish(record(), closeToken);
}

// The data channel to the voice

void VynVoice::receive(const QByteArray& message) {
    if (!isActive() || !liveID)
        return;
    try {
        handle(decodeJson<LiveServerEvent>(message, Keys::snakeCase));
    } catch (const std::exception&) {
        log.error("Couldn’t read a live voice event");
    }
}

void VynVoice::handle(const LiveServerEvent& event) {
    if (event.type == u"session.started") {
        if (!charging)
            charging = scope.start(charge());
    } else if (event.type == u"session.closed") {
        Q_EMIT ended(tr("Call ended"));
    } else if (event.type == u"session.delegation.created") {
        if (!event.delegation || event.delegation->target != u"client")
            return;
        transcript.addDelegation(event);
        schedule();
    } else if (event.type == u"error") {
        Q_EMIT noticed(tr("The voice service reported an error. Check the chat for results."));
    } else if (transcript.append(event)) {
        caption = transcript.historyTurns().back().text;
        if (!keeping)
            keeping = scope.start(savePendingSoon());
        schedule();
    }
}

void VynVoice::control(const QString& type) const {
    peer->send(compactJson(QJsonObject{{"type", type}, {"event_id", ChatEvents::newID()}}));
}

/// Sends a text to the voice. Throws if that fails.
void VynVoice::append(const QString& text, const std::optional<QString>& delegation, LiveAppend::Kind kind) {
    for (const auto& piece : liveContextChunks(text))
        if (!peer->send(LiveAppend{.kind = kind, .delegation = delegation, .content = piece}.message()))
            throw NetworkError(NetworkError::Kind::unavailable);
}

// During the session

/// Pays for each minute in advance. The agent can't speak before the first one is paid.
Task<> VynVoice::charge() {
    const auto request = APIRequest("/voice/consume", HTTPMethod::post).json({{"minutes", 1}});
    while (isActive()) {
        try {
            co_await session.perform(request);
        } catch (const std::exception&) {
            if (isActive())
                Q_EMIT ended(tr("Couldn’t confirm your voice allowance."));
            co_return;
        }
        if (!isActive())
            co_return;
        if (!live)
            begin();
        co_await sleepFor(60s);
    }
}

void VynVoice::begin() {
    live = true;
    Q_EMIT ready();
    if (muted)
        mute(true);
    scope.start(listen());
    schedule();
}

/// Passes updates about the agent's chat on to the voice.
Task<> VynVoice::listen() {
    for (bool goesOn = true; goesOn && isActive();) {
        try {
            goesOn = co_await followUpdates();
        } catch (const std::exception&) {
            if (isActive())
                log.info("Voice updates interrupted, resuming from last delivered event");
        }
        co_await sleepFor(1s);
    }
}

/// Reads updates from one connection. Returns false if the service has ended the call.
Task<bool> VynVoice::followUpdates() {
    auto request = APIRequest("/voice/openai/live/sessions/" + *liveID + "/events", HTTPMethod::get)
                       .urlRequest(session.token());
    request.headers["Last-Event-ID"] = lastUpdate;
    auto stream = co_await web.open(std::move(request));
    if (stream.head().status != 200)
        throw NetworkError(NetworkError::Kind::unavailable);
    LiveCallEventParser parser;
    QByteArray text;
    for (auto piece = co_await stream.read(); !piece.isEmpty(); piece = co_await stream.read()) {
        text += piece;
        for (auto end = text.indexOf('\n'); end >= 0; end = text.indexOf('\n')) {
            checkActive();
            const auto line = text.first(end > 0 && text[end - 1] == '\r' ? end - 1 : end);
            text.remove(0, end + 1);
            const auto event = read(parser, QString::fromUtf8(line));
            if (event && event->type == u"hangup") {
                Q_EMIT ended(tr("Call ended"));
                co_return false;
            }
            if (event)
                relay(*event);
        }
    }
    co_return true;
}

std::optional<LiveCallEvent> VynVoice::read(LiveCallEventParser& parser, const QString& line) {
    try {
        return parser.append(line);
    } catch (const std::exception&) {
        // Skip the event. Otherwise, the service would send it again after each reconnection.
        log.error("Couldn’t read a voice update");
        lastUpdate = parser.id;
        return std::nullopt;
    }
}

void VynVoice::relay(const LiveCallEvent& event) {
    const auto delegationOf = [this](const std::optional<QString>& id) {
        const auto known = id ? delegations.find(*id) : delegations.end();
        return known == delegations.end() ? std::nullopt : std::optional(known->second);
    };
    const auto asked = delegationOf(event.requestId);
    if (event.text && !event.text->isEmpty())
        append("Vyn update (" + event.type + ")\n" + *event.text,
               asked ? asked : delegationOf(event.sourceMessageId),
               event.say == true ? LiveAppend::Kind::commentary : LiveAppend::Kind::thinking);
    lastUpdate = event.id;
}

/// Sends the person's requests after a pause in their speech, one at a time.
void VynVoice::schedule() {
    if (!live)
        return;
    pausing.reset();
    pausing = scope.start(pause());
}

Task<> VynVoice::pause() {
    co_await sleepFor(speechPause);
    if (isActive() && !sending)
        sending = scope.start(sendRequests());
}

Task<> VynVoice::sendRequests() {
    while (isActive()) {
        const auto request = transcript.prepareNext(assistant, *liveID);
        if (!request)
            co_return;
        try {
            co_await send(*request);
        } catch (const std::exception&) {
            if (!isActive())
                co_return;
            transcript.fail(*request);
            Q_EMIT noticed(tr("Couldn’t confirm the request. Check the chat before retrying."));
            try {
                append("The request could not be confirmed. Check the conversation before retrying.",
                       request->delegationId, LiveAppend::Kind::commentary);
            } catch (const std::exception&) {
                // The person has already seen the notice.
            }
        }
    }
}

Task<> VynVoice::send(LiveTranscript::Request request) {
    delegations[request.requestId] = request.delegationId;
    const auto answer = co_await session.read<Dispatch>(request.submission(conversation, assistant));
    checkActive();
    if (answer.dispatchError || answer.dispatchStatus == u"none")
        throw NetworkError(NetworkError::Kind::invalidResponse);
    transcript.commit(request, answer.messageId);
    delegations[answer.messageId] = request.delegationId;
    append("Your Vyn received the request. Wait for a confirmed result.", request.delegationId,
           LiveAppend::Kind::thinking);
}

// Storing the transcript

PendingVoiceCall VynVoice::record() const {
    PendingVoiceCall call{.attempt = attempt, .liveID = liveID};
    for (const auto& turn : transcript.historyTurns())
        // A turn always gets the same id, so that the service recognizes it.
        call.turns.push_back({.chunkId = QUuid::createUuidV5(attempt, turn.id).toString(QUuid::WithoutBraces),
                              .speaker = textOf(turn.speaker),
                              .startMs = qint64(std::floor(turn.startMs)),
                              .endMs = qint64(std::ceil(turn.endMs)),
                              .delta = turn.text});
    return call;
}

void VynVoice::savePending() {
    session.get<PendingVoiceCalls>().update(record());
}

/// Waits a moment before storing the transcript, because speech arrives word by word.
Task<> VynVoice::savePendingSoon() {
    co_await sleepFor(1s);
    savePending();
}

#include "moc_VynVoice.cpp"
