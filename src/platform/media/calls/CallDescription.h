#pragma once

#include <QByteArray>
#include <optional>
#include <vector>

/// The SDP description of one end of a call. GStreamer ends the whole program if a description makes no sense
/// to it, and the other end may be hostile. So `read` writes a new description, which only contains known
/// attributes.
struct CallDescription {
    struct Line {
        enum Kind { Sound, Pictures, Texts };
        Kind kind;
        /// The payload type of our codec.
        int payload = 0;
        bool operator==(const Line&) const = default;
    };

    /// At most one of each kind.
    std::vector<Line> lines;
    /// The SHA-256 of the certificate that this end has to present.
    QByteArray fingerprint;
    QByteArray text;

    bool has(Line::Kind kind) const;

    /// Returns nothing if the text doesn't describe a call.
    static std::optional<CallDescription> read(const QString& text);
};
