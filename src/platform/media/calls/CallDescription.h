#pragma once

#include <QByteArray>
#include <optional>
#include <vector>

/// What one end of a call says of itself. Another end's may be a hostile text, and GStreamer ends the whole
/// program at one that makes no sense to it. So it gets only what is known here, written anew.
struct CallDescription {
    struct Line {
        enum Kind { Sound, Pictures, Texts };
        Kind kind;
        /// The number that our codec has there.
        int payload = 0;
        bool operator==(const Line&) const = default;
    };

    /// Of each kind one at the most.
    std::vector<Line> lines;
    /// The SHA-256 of the certificate that this end will show.
    QByteArray fingerprint;
    QByteArray text;

    bool has(Line::Kind kind) const;

    /// None for what describes no call.
    static std::optional<CallDescription> read(const QString& text);
};
