#pragma once

#include "MessageContent.h"

/// Messages that were forwarded together as one.
struct ForwardedHistory {
    struct Item {
        struct Sender {
            std::optional<QString> displayName;
            bool operator==(const Sender&) const = default;
        };

        std::optional<Sender> sender;
        std::optional<QString> sentAt;
        MessageContent content;
        /// Set if the forwarded message itself consists of forwarded messages.
        Boxed<ForwardedHistory> chatHistory;
        bool operator==(const Item&) const = default;
    };

    QString title;
    std::vector<Item> items;
    bool operator==(const ForwardedHistory&) const = default;
};
BOOST_DESCRIBE_STRUCT(ForwardedHistory::Item::Sender, (), (displayName))
BOOST_DESCRIBE_STRUCT(ForwardedHistory::Item, (), (sender, sentAt, content, chatHistory))
BOOST_DESCRIBE_STRUCT(ForwardedHistory, (), (title, items))
