#pragma once

#include <QString>
#include <boost/describe.hpp>
#include <map>
#include <optional>

/// A notification that the service keeps for the account. It is shown in the panel behind the bell.
struct Notice {
    /// Something that another person has done, such as liking a post.
    struct Interaction {
        struct Actor {
            std::optional<QString> id;
            std::optional<QString> displayName;
            std::optional<QString> username;
            bool operator==(const Actor&) const = default;
            BOOST_DESCRIBE_CLASS(Actor, (), (id, displayName, username), (), ())
        };

        /// The id of the post.
        std::optional<QString> referenceId;
        std::optional<QString> commentId;
        /// "friend_accept", "post_like" and so on.
        QString interactionType;
        Actor fromUser;
        bool operator==(const Interaction&) const = default;
        BOOST_DESCRIBE_CLASS(Interaction, (), (referenceId, commentId, interactionType, fromUser), (), ())
    };

    /// "activity", "interaction" or another word. For "activity", `sourceId` is the id of a message.
    QString source;
    QString sourceId;
    QString sourceVersion;
    bool isRead = false;
    QString title;
    QString body;
    QString createdAt;
    std::optional<QString> conversationId;
    std::optional<std::map<QString, QString>> data;
    std::optional<Interaction> interaction;

    bool operator==(const Notice&) const = default;

    /// The id of the notice, which is the same for all its versions.
    QString id() const { return source + '.' + sourceId; }
    /// The id of the message that the notice is about.
    std::optional<QString> messageId() const;
    std::optional<QString> value(const QString& key) const;
    /// Whether the notice is about a request to join a group that the user manages.
    bool isJoinRequest() const { return value("type") == u"join_request"; }

    // Texts and icon for lists
    QString heading() const;
    QString detail() const;
    QString symbol() const;
};
BOOST_DESCRIBE_STRUCT(Notice, (),
                      (source, sourceId, sourceVersion, isRead, title, body, createdAt, conversationId, data,
                       interaction))
