#include "VoiceSessions.h"

#include "Calls.h"
#include "Voices.h"

#include <QJsonDocument>
#include <QRegularExpression>

namespace service {

namespace {

// In hundredths of a credit.
constexpr int minutePrice = 10;

/// The session in which the message was spoken; empty if it was written.
QString sessionOf(const Message& question) {
    const auto pieces = question.requestId.value_or(QString()).split(':');
    return pieces.size() == 5 && pieces[0] == "voice-thread" ? pieces[3] : QString();
}

/// Shortens an answer in Markdown to a beginning that can be spoken.
QString spoken(QString text) {
    static const QRegularExpression headings("^#.*$", QRegularExpression::MultilineOption),
        end("\n\\s*\n|\n[|>`-]|\n[0-9]+\\."), marks("[*_`>|]|\\[[ x]\\]");
    text = text.remove(headings).trimmed();
    const auto beginning = text.section(end, 0, 0).remove(marks).simplified();
    const QString rest = beginning.size() < text.size() / 2 ? " The rest is in our chat." : "";
    return beginning.isEmpty() ? "It’s in our chat." : beginning + rest;
}

void write(const Stream& stream, size_t index, const QJsonObject& event) {
    stream.write("id: " + QByteArray::number(qulonglong(index + 1)) +
                 "-0\ndata: " + QJsonDocument(event).toJson(QJsonDocument::Compact) + "\n\n");
}

} // namespace

VoiceSessions::VoiceSessions(World& world, Chats& chats, Agents& agents)
    : world(world)
    , chats(chats) {
    agents.onReplied = [this](const Message& question, const Message& answer) { report(question, answer); };
    // The end of the service has interrupted these sessions.
    for (const auto& [id, session] : world.voiceSessions)
        if (!session.hasEnded)
            world.voiceSessions.edit(id).hasEnded = true;
}

QJsonObject VoiceSessions::answerOf(const QString& session) const {
    return {{"session", QJsonObject{{"id", session}}},
            {"transport", QJsonObject{{"type", "webrtc"}, {"sdp", lines.at(session).sdp}}}};
}

void VoiceSessions::begin(const Account& caller, const SessionRequest& sessionRequest, const Reply& reply) {
    const auto attempt = sessionRequest.attemptId.toString(QUuid::WithoutBraces);
    if (const auto* known = find(attempt, caller)) {
        if (known->hasEnded)
            throw Refusal{409, "This call has ended."};
        auto& line = lines[known->id];
        return line.sdp.isEmpty() ? line.waiting.push_back(reply) : reply.json(answerOf(known->id));
    }
    const auto& chat = chats.chat(sessionRequest.conversationId, caller.id);
    const auto agent = std::ranges::find_if(chat.members, [&](const Member& member) {
        const auto& account = *world.accounts.find(member.account);
        return account.owner == caller.id && account.assistant == sessionRequest.assistantId;
    });
    if (chat.isGroup() || agent == chat.members.end())
        throw Refusal{403, "You can only call your own agent, in its chat."};
    if (world.creditsOf(caller.id) < minutePrice)
        throw Refusal{402, "There are not enough credits."};
    if (program.isEmpty() || !world.isReachable(agent->account))
        throw Refusal{503, "The agent can’t be reached."};
    if (const auto* open = openSession(caller.id)) {
        hangUp(open->id);
        close(*open);
    }

    const auto& session = world.voiceSessions.add(
        {.id = newId(), .attempt = attempt, .account = caller.id, .chat = chat.id, .agent = agent->account});
    auto& line = lines[session.id];
    line.waiting.push_back(reply);
    line.program = std::make_unique<CallProgram>(
        program, QJsonObject{{"plays", "agent"},
                             {"name", world.accounts.find(agent->account)->name},
                             {"to", caller.name.section(' ', 0, 0)},
                             {"voice", voiceNamed(sessionRequest.voice.value_or(QString())).timbre},
                             {"sdp", sessionRequest.sdp}});
    line.program->onAnswer = [this, id = session.id](const QString& sdp) {
        auto& line = lines[id];
        line.sdp = sdp;
        for (const auto& reply : std::exchange(line.waiting, {}))
            reply.json(answerOf(id));
    };
    line.program->onEnded = [this, id = session.id] {
        hangUp(id);
        close(*world.voiceSessions.find(id));
    };
}

void VoiceSessions::hangUp(const QString& session) {
    auto& line = lines[session];
    for (const auto& reply : std::exchange(line.waiting, {}))
        reply.refuse(503, "The agent can’t be reached.");
    sendEvent(line, {{"type", "hangup"}});
}

void VoiceSessions::close(const VoiceSession& session) {
    if (const auto line = lines.find(session.id); line != lines.end())
        line->second.program.reset();
    if (session.hasEnded)
        return;
    world.voiceSessions.edit(session.id).hasEnded = true;
    if (!session.started)
        return;
    const auto seconds = QDateTime::fromString(*session.started, Qt::ISODateWithMs).secsTo(world.now());
    auto content = callContent(false, "answered", seconds);
    auto data = content["data"].toObject();
    data["session_id"] = session.id;
    content["data"] = data;
    chats.post(*world.chats.find(session.chat),
               {.author = session.account, .content = content, .role = "system"});
}

void VoiceSessions::charge(const Account& caller, int minutes) {
    const auto* session = openSession(caller.id);
    if (session && session->started) {
        const auto begun = QDateTime::fromString(*session->started, Qt::ISODateWithMs);
        // Don't charge a minute twice if the client repeats a request because the response was lost.
        constexpr int tolerance = 5;
        if (session->minutes > (begun.secsTo(world.now()) + tolerance) / 60)
            return;
    }
    if (world.creditsOf(caller.id) < minutes * minutePrice)
        throw Refusal{402, "There are not enough credits."};
    world.credits.add({.id = newId(),
                       .account = caller.id,
                       .type = "spend",
                       .amount = -minutes * minutePrice,
                       .created = world.stamp(),
                       .feature = "openai_live_voice",
                       .chat = session ? std::optional(session->chat) : std::nullopt});
    if (!session)
        return;
    auto& charged = world.voiceSessions.edit(session->id);
    charged.minutes += minutes;
    if (!charged.started)
        charged.started = world.stamp();
}

const VoiceSession* VoiceSessions::openSession(const QString& account) const {
    for (const auto& [id, session] : world.voiceSessions)
        if (session.account == account && !session.hasEnded && lines.contains(id))
            return &session;
    return nullptr;
}

void VoiceSessions::listen(const VoiceSession& session, const QByteArray& after, const Stream& stream) {
    auto& line = lines[session.id];
    // The session was interrupted by the end of the service.
    if (!line.program && line.events.empty())
        sendEvent(line, {{"type", "hangup"}});
    line.listeners.push_back(stream);
    const auto known = after.split('-').front().toULongLong();
    for (size_t index = known; index < line.events.size(); ++index)
        write(stream, index, line.events[index]);
}

void VoiceSessions::sendEvent(Line& line, const QJsonObject& event) {
    line.events.push_back(event);
    std::erase_if(line.listeners, [](const Stream& listener) { return !listener.isOpen(); });
    for (const auto& listener : line.listeners)
        write(listener, line.events.size() - 1, event);
}

void VoiceSessions::report(const Message& question, const Message& answer) {
    const auto line = lines.find(sessionOf(question));
    if (line == lines.end() || !line->second.program)
        return;
    sendEvent(line->second, {{"type", "reply"},
                             {"text", spoken(textOf(answer))},
                             {"say", true},
                             {"request_id", *question.requestId},
                             {"source_message_id", question.id},
                             {"message_id", answer.id}});
}

void VoiceSessions::note(const VoiceSession& session, const Turn& turn) {
    const bool isAgent = turn.speaker == "assistant";
    const QJsonObject fragment{{"speaker", turn.speaker}, {"delta", turn.delta}, {"start_ms", turn.startMs}};
    chats.post(*world.chats.find(session.chat), {.author = isAgent ? session.agent : session.account,
                                                 .content = {{"content_type", "voice_transcript"},
                                                             {"session_id", session.id},
                                                             {"fragment", fragment}},
                                                 .role = isAgent ? "assistant" : "user",
                                                 .requestId = turn.chunkId});
}

const VoiceSession* VoiceSessions::find(const QString& attempt, const Account& caller) const {
    const auto found = std::ranges::find_if(world.voiceSessions, [&](const auto& entry) {
        return entry.second.attempt == attempt && entry.second.account == caller.id;
    });
    return found == world.voiceSessions.end() ? nullptr : &found->second;
}

const VoiceSession& VoiceSessions::session(const QString& id, const Account& caller) const {
    const auto* session = world.voiceSessions.find(id);
    if (!session || session->account != caller.id)
        throw Refusal{404, "There is no such call."};
    return *session;
}

} // namespace service
