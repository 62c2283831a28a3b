#pragma once

#include "APIRequest.h"
#include "Session.h"

#include <QCoreApplication>

/// What people tell the service about the program.
struct AppFeedback {
    Q_DECLARE_TR_FUNCTIONS(AppFeedback)
public:
    enum class Category { general, feature };

    Category category = Category::general;
    QString text;
    /// What it is about: a chat, and one message of it.
    std::optional<QString> chat;
    std::optional<QString> message;

    /// Throws when there is no text.
    APIRequest request() const;
    /// Also for reports. What it throws says when the service may have got it all the same.
    static Task<> send(APIRequest request, Session session);
};
