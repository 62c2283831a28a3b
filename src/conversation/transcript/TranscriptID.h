#pragma once

#include <QHashFunctions>
#include <QString>

/// Identifies a row of the transcript. The id stays the same when the row's content changes, and when an
/// outgoing message has been sent.
struct TranscriptID {
    enum class Kind { older, message, send, typing };

    Kind kind;
    /// The id of the message, whether sent or outgoing. Empty for other rows.
    QString id;

    bool operator==(const TranscriptID&) const = default;
    bool isMessage() const { return kind == Kind::message || kind == Kind::send; }

    /// The row that loads older messages.
    static TranscriptID older() { return {Kind::older, {}}; }
    static TranscriptID message(const QString& id) { return {Kind::message, id}; }
    static TranscriptID send(const QString& id) { return {Kind::send, id}; }
    static TranscriptID typing() { return {Kind::typing, {}}; }
};

inline size_t qHash(const TranscriptID& row, size_t seed = 0) {
    return qHashMulti(seed, int(row.kind), row.id);
}
