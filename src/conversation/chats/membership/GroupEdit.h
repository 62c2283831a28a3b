#pragma once

#include "APIRequest.h"

#include <variant>

struct ChatDetails;

/// A change to a group's name, description, photo or announcement. All members may change the first two, only
/// the owner and admins the others.
struct GroupEdit {
    /// Absent fields aren't changed.
    struct Details {
        std::optional<QString> name;
        std::optional<QString> description;
    };
    /// A JPEG file.
    struct Photo {
        QByteArray content;
    };
    /// An empty text removes the announcement.
    struct Announcement {
        QString text;
    };

    static constexpr int maxNameLength = 100;
    static constexpr int maxTextLength = 500;
    /// The length as the service counts it, in code points.
    static int length(const QString& text) { return int(text.toUcs4().size()); }

    std::variant<Details, Photo, Announcement> change;

    /// Throws `NetworkError` if the account isn't allowed to do this, or if nothing would change.
    APIRequest request(const ChatDetails& details, const QString& account) const;
    /// Whether the details already contain the change. Always false for a photo, which the details don't
    /// contain.
    bool isIncludedIn(const ChatDetails& details) const;
};
