#pragma once

#include "Json.h"

/// The response to starting a voice session with an agent.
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

/// An event that the agent's voice sends over the data channel of the call. Times are relative to the start
/// of the session.
struct LiveServerEvent {
    /// A task that the voice delegates to the agent's chat.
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

/// An update about what the agent does in its chat during a call, from the service's event stream.
struct LiveCallEvent {
    QString id;
    QString type;
    std::optional<QString> text;
    /// Whether the voice should tell the person immediately.
    std::optional<bool> say;
    std::optional<QString> requestId;
    std::optional<QString> sourceMessageId;
    bool operator==(const LiveCallEvent&) const = default;
};
BOOST_DESCRIBE_STRUCT(LiveCallEvent, (), (id, type, text, say, requestId, sourceMessageId))

/// A turn of the conversation, for the transcript in the chat.
struct LiveTranscriptChunk {
    /// By this id, the service recognizes a repeated turn.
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
