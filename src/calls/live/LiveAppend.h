#pragma once

#include <QByteArray>
#include <QString>
#include <optional>
#include <vector>

/// Tells the agent's voice something while it talks with the person.
struct LiveAppend {
    enum class Kind {
        /// It says so at once.
        commentary,
        /// It only knows.
        thinking
    };

    Kind kind;
    /// The work that this is about; none for no work.
    std::optional<QString> delegation;
    QString content;

    QByteArray message() const;
};

/// A text in pieces that are short enough for the voice. No character is split that fits into one.
std::vector<QString> liveContextChunks(const QString& text);
