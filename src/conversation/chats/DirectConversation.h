#pragma once

#include "Chat.h"

struct Person;

/// The response to opening a direct chat with a person.
struct DirectConversation {
    QString id;
    std::optional<QString> assistantId;
    bool operator==(const DirectConversation&) const = default;

    Chat chat(const Person& person) const;
};
BOOST_DESCRIBE_STRUCT(DirectConversation, (), (id, assistantId))
