#pragma once

#include "APIRequest.h"

/// What people tell the service about the program.
struct AppFeedback {
    enum class Category { general, feature };

    Category category = Category::general;
    QString text;
    /// What it is about: a chat, and one message of it.
    std::optional<QString> chat;
    std::optional<QString> message;

    /// Throws when there is no text.
    APIRequest request() const;
};
