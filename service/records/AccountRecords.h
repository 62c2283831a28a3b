#pragma once

#include <QJsonArray>
#include <QJsonObject>
#include <QString>
#include <boost/describe.hpp>
#include <map>
#include <optional>
#include <vector>

namespace service {

/// Ways to sign in besides email address and password. Its id is that of the account.
struct SignInMethods {
    QString id;
    std::optional<QString> phone;
    /// Names of the sign-in providers that are linked to the account.
    std::vector<QString> providers;
};
BOOST_DESCRIBE_STRUCT(SignInMethods, (), (id, phone, providers))

/// The notification settings of an account, with the same id.
struct NotificationSettings {
    QString id;
    bool muteAll = false;
    bool showPreview = true;
    bool soundEnabled = true;
    /// Whether notifications are enabled, by category and channel.
    std::map<QString, std::map<QString, bool>> categories;
};
BOOST_DESCRIBE_STRUCT(NotificationSettings, (), (id, muteAll, showPreview, soundEnabled, categories))

/// An entry in the notification inbox of an account.
struct Notice {
    QString id;
    QString account;
    /// "activity", where `subject` is a message, or "interaction"
    QString source;
    QString subject;
    QString title;
    QString body;
    QString created;
    std::optional<QString> chat;
    std::map<QString, QString> data;
    /// For an interaction: the other person, what they did, and the post or comment that it is about.
    std::optional<QString> actor;
    QString interaction;
    std::optional<QString> post;
    std::optional<QString> comment;
    bool read = false;
};
BOOST_DESCRIBE_STRUCT(Notice, (),
                      (id, account, source, subject, title, body, created, chat, data, actor, interaction,
                       post, comment, read))

/// Counts the changes of an account's notices. Its id is that of the account.
struct NoticeState {
    QString id;
    int version = 0;
    /// The id of the last change to all notices, so that a repeated request has no effect.
    QString lastAction;
};
BOOST_DESCRIBE_STRUCT(NoticeState, (), (id, version, lastAction))

struct Comment {
    QString id;
    QString author;
    QString text;
};
BOOST_DESCRIBE_STRUCT(Comment, (), (id, author, text))

struct Post {
    QString id;
    QString author;
    /// The content in the format of the API, but with a "media_id" instead of each address.
    QJsonArray content;
    QString shareId;
    QString visibility = "public";
    QString created;
    std::vector<Comment> comments;
    /// The accounts that have saved the post, and when.
    std::map<QString, QString> saved;
};
BOOST_DESCRIBE_STRUCT(Post, (), (id, author, content, shareId, visibility, created, comments, saved))

/// A change of an account's credits, in hundredths of a credit.
struct CreditEntry {
    QString id;
    QString account;
    QString type;
    qint64 amount = 0;
    QString created;
    /// What the credits were spent on, and in which chat.
    std::optional<QString> feature;
    std::optional<QString> chat;
};
BOOST_DESCRIBE_STRUCT(CreditEntry, (), (id, account, type, amount, created, feature, chat))

/// Somebody's account at another service.
struct ConnectedService {
    /// The ids of the account and the provider, separated by a space.
    QString id;
    QString account;
    QString provider;
    QString email;
    QString created;
    std::vector<QString> missingScopes;
    /// When an agent last used the service.
    std::optional<QString> used;
};
BOOST_DESCRIBE_STRUCT(ConnectedService, (), (id, account, provider, email, created, missingScopes, used))

/// An attempt to connect another service. Its id is the OAuth parameter "state".
struct ConnectionAttempt {
    QString id;
    QString account;
    QString provider;
    QString expires;
};
BOOST_DESCRIBE_STRUCT(ConnectionAttempt, (), (id, account, provider, expires))

/// One of somebody's phone numbers, addresses, cards or logins.
struct VaultRecord {
    QString id;
    QString account;
    QString kind;
    QString title;
    std::optional<QString> notes;
    /// Texts, and lists of texts.
    QJsonObject fields;
    QString changed;
};
BOOST_DESCRIBE_STRUCT(VaultRecord, (), (id, account, kind, title, notes, fields, changed))

} // namespace service
