#pragma once

#include "Session.h"

#include <QImage>

/// A link that makes somebody a contact of its owner, or a member of a group.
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

    /// None when the text is anything else.
    static std::optional<Invitation> of(const QString& text);
    /// From the one QR code in a picture. Throws when there is none, or more than one.
    static Task<Invitation> scan(QString file);
    static Task<Invitation> scan(QImage picture);
    static Task<Result> accept(Invitation invitation, Session session);
};
