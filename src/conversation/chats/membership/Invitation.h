#pragma once

#include "Session.h"

#include <QImage>

/// A link that adds a person to its owner's contacts, or to a group.
struct Invitation {
    enum class Kind { contact, group };
    struct Result {
        enum class Outcome { joined, added, requested };

        Outcome outcome;
        /// The chat that was joined.
        QString chat;
        bool operator==(const Result&) const = default;
    };

    Kind kind;
    QString token;

    bool operator==(const Invitation&) const = default;

    QString address() const;

    /// Returns nothing if the text isn't an invitation.
    static std::optional<Invitation> of(const QString& text);
    /// Reads the QR code in a picture. Throws if there is none, or more than one.
    static Task<Invitation> scan(QString file);
    static Task<Invitation> scan(QImage picture);
    static Task<Result> accept(Invitation invitation, Session session);
};
