#pragma once

#include <QJsonArray>
#include <QJsonObject>
#include <QString>
#include <boost/describe.hpp>
#include <map>
#include <optional>
#include <vector>

namespace service {

/// How somebody can sign in beside their e-mail address and password. Its id is the account's.
struct SignInMethods {
    QString id;
    std::optional<QString> phone;
    /// Names of others that vouch for this person.
    std::vector<QString> providers;
};
BOOST_DESCRIBE_STRUCT(SignInMethods, (), (id, phone, providers))

/// Of what somebody wants to be notified. Its id is the account's.
struct NotificationSettings {
    QString id;
    bool muteAll = false;
    bool showPreview = true;
    bool soundEnabled = true;
    /// By category and channel.
    std::map<QString, std::map<QString, bool>> categories;
};
BOOST_DESCRIBE_STRUCT(NotificationSettings, (), (id, muteAll, showPreview, soundEnabled, categories))

/// Something that happened and concerns this account.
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
    /// Of somebody else who did it: who, what and to which post or comment.
    std::optional<QString> actor;
    QString interaction;
    std::optional<QString> post;
    std::optional<QString> comment;
    bool read = false;
};
BOOST_DESCRIBE_STRUCT(Notice, (),
                      (id, account, source, subject, title, body, created, chat, data, actor, interaction,
                       post, comment, read))

/// Counts the changes of somebody's notices; its id is the account's.
struct NoticeState {
    QString id;
    int version = 0;
    /// The last change of all notices, so that a repeated one does nothing.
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
    /// As the API writes it; media are named by "media_id".
    QJsonArray content;
    QString shareId;
    QString visibility = "public";
    QString created;
    std::vector<Comment> comments;
    /// Who has saved it, and when.
    std::map<QString, QString> saved;
};
BOOST_DESCRIBE_STRUCT(Post, (), (id, author, content, shareId, visibility, created, comments, saved))

/// A change of somebody's credits, in hundredths.
struct CreditEntry {
    QString id;
    QString account;
    QString type;
    qint64 amount = 0;
    QString created;
    /// For what, and in which chat, they were spent.
    std::optional<QString> feature;
    std::optional<QString> chat;
};
BOOST_DESCRIBE_STRUCT(CreditEntry, (), (id, account, type, amount, created, feature, chat))

/// Somebody's account at another service.
struct ConnectedService {
    /// The account and the provider, with a blank between them.
    QString id;
    QString account;
    QString provider;
    QString email;
    QString created;
    std::vector<QString> missingScopes;
    /// When an agent last did something with it.
    std::optional<QString> used;
};
BOOST_DESCRIBE_STRUCT(ConnectedService, (), (id, account, provider, email, created, missingScopes, used))

/// Somebody has gone to another service to connect it. Its id is the state that comes back.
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
