#pragma once

#include <QDateTime>
#include <QString>
#include <boost/describe.hpp>
#include <optional>
#include <vector>

/// The read receipts of a message.
struct Delivery {
    struct Reader {
        QString userId;
        std::optional<QString> readAt;
        bool operator==(const Reader&) const = default;
    };

    QString messageId;
    std::vector<Reader> readBy;
    bool operator==(const Delivery&) const = default;

    /// Returns the readers to show: each one once, without the user, and in the same order as in `previous`.
    Delivery confirmed(const QString& excluding, const std::optional<Delivery>& previous) const;
    /// The time of the latest receipt.
    std::optional<QDateTime> readTime() const;
};
BOOST_DESCRIBE_STRUCT(Delivery::Reader, (), (userId, readAt))
BOOST_DESCRIBE_STRUCT(Delivery, (), (messageId, readBy))
