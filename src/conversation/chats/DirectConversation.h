#pragma once

#include "Chat.h"

struct Person;

/// The service's answer when a direct conversation with somebody is opened.
struct DirectConversation {
    QString id;
    std::optional<QString> assistantId;
    bool operator==(const DirectConversation&) const = default;

    Chat chat(const Person& person) const;
};
BOOST_DESCRIBE_STRUCT(DirectConversation, (), (id, assistantId))
