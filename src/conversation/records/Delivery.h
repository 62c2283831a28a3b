#pragma once

#include <QDateTime>
#include <QString>
#include <boost/describe.hpp>
#include <optional>
#include <vector>

/// Who has read a message.
struct Delivery {
    struct Reader {
        QString userId;
        std::optional<QString> readAt;
        bool operator==(const Reader&) const = default;
    };

    QString messageId;
    std::vector<Reader> readBy;
    bool operator==(const Delivery&) const = default;

    /// For display: each reader once and never the account itself, in the order in which they were first
    /// shown.
    Delivery confirmed(const QString& excluding, const std::optional<Delivery>& previous) const;
    /// The latest time of reading.
    std::optional<QDateTime> readTime() const;
};
BOOST_DESCRIBE_STRUCT(Delivery::Reader, (), (userId, readAt))
BOOST_DESCRIBE_STRUCT(Delivery, (), (messageId, readBy))
