#pragma once

#include <QByteArray>
#include <QString>
#include <optional>
#include <vector>

/// Information for the agent's voice during a call.
struct LiveAppend {
    enum class Kind {
        /// The voice says it immediately.
        commentary,
        /// The voice only takes it into account.
        thinking
    };

    Kind kind;
    /// The id of the delegation to which this belongs, if any.
    std::optional<QString> delegation;
    QString content;

    QByteArray message() const;
};

/// Splits a text into pieces that are short enough for the voice. Characters are only split if they are too
/// long for one piece.
std::vector<QString> liveContextChunks(const QString& text);
