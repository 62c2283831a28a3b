#pragma once

#include "Json.h"

#include <QSet>

/// What a person notes about somebody, for their own eyes.
struct PrivateContactDetails {
    std::optional<QString> nickname;
    QStringList phoneNumbers;
    QStringList tags;
    std::optional<QString> notes;
    std::vector<QUuid> photoMediaIds;

    bool operator==(const PrivateContactDetails&) const = default;

    /// Without blanks around what is written, and without empty entries.
    PrivateContactDetails cleaned() const;
    /// What is too long; none when all can be sent.
    std::optional<QString> validation() const;
    /// What the service has to be told, by its own names: that which differs, and `retry`.
    QJsonObject changes(const PrivateContactDetails& original, const QSet<QString>& retry = {}) const;
};
BOOST_DESCRIBE_STRUCT(PrivateContactDetails, (), (nickname, phoneNumbers, tags, notes, photoMediaIds))
