#pragma once

#include "APIRequest.h"
#include "Session.h"

#include <QCoreApplication>

/// Feedback for the service.
struct AppFeedback {
    Q_DECLARE_TR_FUNCTIONS(AppFeedback)
public:
    enum class Category { general, feature };

    Category category = Category::general;
    QString text;
    /// The chat, and optionally the message, that the feedback is about.
    std::optional<QString> chat;
    std::optional<QString> message;

    /// Throws if there is no text.
    APIRequest request() const;
    /// Also sends reports. If it fails, the error says whether the service may have received the feedback
    /// nevertheless.
    static Task<> send(APIRequest request, Session session);
};
