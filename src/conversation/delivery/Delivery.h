#pragma once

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
};
BOOST_DESCRIBE_STRUCT(Delivery::Reader, (), (userId, readAt))
BOOST_DESCRIBE_STRUCT(Delivery, (), (messageId, readBy))
