#pragma once

#include <QHashFunctions>
#include <QString>

/// Which row of the transcript this is. It stays the same when the row's content changes, and when a queued
/// send becomes a message.
struct TranscriptID {
    enum class Kind { older, message, send, typing };

    Kind kind;
    /// Of the message or the send.
    QString id;

    bool operator==(const TranscriptID&) const = default;
    bool isMessage() const { return kind == Kind::message || kind == Kind::send; }

    /// Stands for the history before the first row.
    static TranscriptID older() { return {Kind::older, {}}; }
    static TranscriptID message(const QString& id) { return {Kind::message, id}; }
    static TranscriptID send(const QString& id) { return {Kind::send, id}; }
    static TranscriptID typing() { return {Kind::typing, {}}; }
};

inline size_t qHash(const TranscriptID& row, size_t seed = 0) {
    return qHashMulti(seed, int(row.kind), row.id);
}
