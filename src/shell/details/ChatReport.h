#pragma once

#include "APIRequest.h"

#include <QtQml/qqmlregistration.h>
#include <boost/describe.hpp>
#include <vector>

struct Chat;
struct ChatDetails;

/// A group, or the other person of a direct chat, to be reported to the service.
struct ChatReport {
    Q_GADGET
    QML_VALUE_TYPE(chatReport)
    Q_PROPERTY(QString name MEMBER name)
public:
    /// The reasons that the service accepts.
    struct Reasons {
        struct Reason {
            QString value;
            QString label;
            bool operator==(const Reason&) const = default;
        };
        std::vector<Reason> reasons;
    };
    static constexpr int maxDetailLength = 2000;

    /// The id of the chat or of the person.
    QString target;
    bool isGroup = false;
    QString name;
    bool operator==(const ChatReport&) const = default;

    /// Returns nothing if there is nobody to report, or if the user isn't a member.
    static std::optional<ChatReport> about(const Chat& chat, const ChatDetails& details,
                                           const QString& account);

    static bool isTooLong(const QString& detail) { return detail.toUcs4().size() > maxDetailLength; }
    /// Throws `NetworkError` if the reason is missing or the detail is too long.
    APIRequest request(const QString& reason, const QString& detail) const;
};
BOOST_DESCRIBE_STRUCT(ChatReport::Reasons::Reason, (), (value, label))
BOOST_DESCRIBE_STRUCT(ChatReport::Reasons, (), (reasons))
