#pragma once

#include "Json.h"

/// What the service answers when a session with an agent is asked for.
struct LiveSessionResponse {
    struct Identity {
        QString id;
    };
    struct Transport {
        QString type;
        QString sdp;
    };

    Identity session;
    Transport transport;
};
BOOST_DESCRIBE_STRUCT(LiveSessionResponse::Identity, (), (id))
BOOST_DESCRIBE_STRUCT(LiveSessionResponse::Transport, (), (type, sdp))
BOOST_DESCRIBE_STRUCT(LiveSessionResponse, (), (session, transport))

/// What the agent's voice tells over the call's own line. Times count from the start of the session.
struct LiveServerEvent {
    /// Work that the voice hands on.
    struct Delegation {
        QString id;
        QString target;
    };

    QString type;
    std::optional<QString> eventId;
    std::optional<QString> delta;
    std::optional<double> startMs;
    std::optional<double> endMs;
    std::optional<double> offsetMs;
    std::optional<Delegation> delegation;
};
BOOST_DESCRIBE_STRUCT(LiveServerEvent::Delegation, (), (id, target))
BOOST_DESCRIBE_STRUCT(LiveServerEvent, (), (type, eventId, delta, startMs, endMs, offsetMs, delegation))

/// What the agent does in its chat meanwhile, as the service's event stream tells it.
struct LiveCallEvent {
    QString id;
    QString type;
    std::optional<QString> text;
    /// The person shall hear of it at once.
    std::optional<bool> say;
    std::optional<QString> requestId;
    std::optional<QString> sourceMessageId;
    bool operator==(const LiveCallEvent&) const = default;
};
BOOST_DESCRIBE_STRUCT(LiveCallEvent, (), (id, type, text, say, requestId, sourceMessageId))

/// A turn of the conversation, for the transcript in the chat.
struct LiveTranscriptChunk {
    /// The service knows a repeated one again by it.
    QString chunkId;
    QString speaker;
    qint64 startMs;
    qint64 endMs;
    QString delta;
    bool operator==(const LiveTranscriptChunk&) const = default;
};
BOOST_DESCRIBE_STRUCT(LiveTranscriptChunk, (), (chunkId, speaker, startMs, endMs, delta))
template <>
inline constexpr auto jsonNames<LiveTranscriptChunk> =
    std::to_array<JsonName>({{"chunkId", "chunk_id"}, {"startMs", "start_ms"}, {"endMs", "end_ms"}});
