#pragma once

#include "Json.h"

#include <QSet>

/// What the user has noted about a contact. Only the user can see it.
struct PrivateContactDetails {
    std::optional<QString> nickname;
    QStringList phoneNumbers;
    QStringList tags;
    std::optional<QString> notes;
    std::vector<QUuid> photoMediaIds;

    bool operator==(const PrivateContactDetails&) const = default;

    /// Returns the details without empty entries. Except in `notes`, surrounding spaces are removed.
    PrivateContactDetails cleaned() const;
    /// Returns an error message if a text is too long.
    std::optional<QString> validation() const;
    /// Returns the JSON fields to send: those that differ from `original`, and those in `retry`.
    QJsonObject changes(const PrivateContactDetails& original, const QSet<QString>& retry = {}) const;
};
BOOST_DESCRIBE_STRUCT(PrivateContactDetails, (), (nickname, phoneNumbers, tags, notes, photoMediaIds))
