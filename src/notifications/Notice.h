#pragma once

#include <QString>
#include <boost/describe.hpp>
#include <map>
#include <optional>

/// Something that happened and concerns the user, as the service keeps it.
struct Notice {
    /// What another person did.
    struct Interaction {
        struct Actor {
            std::optional<QString> id;
            std::optional<QString> displayName;
            std::optional<QString> username;
            bool operator==(const Actor&) const = default;
            BOOST_DESCRIBE_CLASS(Actor, (), (id, displayName, username), (), ())
        };

        /// Of the post.
        std::optional<QString> referenceId;
        std::optional<QString> commentId;
        /// "friend_accept", "post_like" and so on.
        QString interactionType;
        Actor fromUser;
        bool operator==(const Interaction&) const = default;
        BOOST_DESCRIBE_CLASS(Interaction, (), (referenceId, commentId, interactionType, fromUser), (), ())
    };

    /// "activity", where the source's id is that of a message, "interaction" or another word.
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

    /// The same for all versions of it.
    QString id() const { return source + '.' + sourceId; }
    /// The message that it is about.
    std::optional<QString> messageId() const;
    std::optional<QString> value(const QString& key) const;

    // How lists show it
    QString heading() const;
    QString detail() const;
    QString symbol() const;
};
BOOST_DESCRIBE_STRUCT(Notice, (),
                      (source, sourceId, sourceVersion, isRead, title, body, createdAt, conversationId, data,
                       interaction))
