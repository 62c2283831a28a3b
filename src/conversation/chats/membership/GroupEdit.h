#pragma once

#include "APIRequest.h"

#include <variant>

struct ChatDetails;

/// How a group presents itself: any member can change its name and its description, only those who run it the
/// rest.
struct GroupEdit {
    /// What is absent stays as it is.
    struct Details {
        std::optional<QString> name;
        std::optional<QString> description;
    };
    /// A JPEG.
    struct Photo {
        QByteArray content;
    };
    /// Empty for none any longer.
    struct Announcement {
        QString text;
    };

    static constexpr int longestName = 100;
    static constexpr int longestText = 500;
    /// As the service counts it.
    static int length(const QString& text) { return int(text.toUcs4().size()); }

    std::variant<Details, Photo, Announcement> change;

    /// Throws `NetworkError` when the account can't do that, or the change is none.
    APIRequest request(const ChatDetails& details, const QString& account) const;
    /// Whether the group shows the change. Of a photo that can't be told.
    bool holds(const ChatDetails& details) const;
};
