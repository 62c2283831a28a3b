#pragma once

#include <QJsonObject>
#include <QString>
#include <boost/describe.hpp>
#include <map>
#include <optional>
#include <vector>

/// What the service remembers. Times are texts in UTC as the API writes them, so that they compare as texts.
namespace service {

/// One engine that can run an agent on a computer.
struct Engine {
    QString id;
    bool installed = true;
    QString auth = "signed_in";
    QString allowance = "available";
};
BOOST_DESCRIBE_STRUCT(Engine, (), (id, installed, auth, allowance))

/// A computer on which an agent runs.
struct Computer {
    QString client;
    QString machine;
    QString host;
    QString workspace;
    QString engine = "vyn";
    std::vector<Engine> engines;
};
BOOST_DESCRIBE_STRUCT(Computer, (), (client, machine, host, workspace, engine, engines))

/// A person or an agent.
struct Account {
    QString id;
    QString name;
    QString username;
    /// Lower-case; agents have none.
    QString email;
    std::optional<QString> picture;
    QString bio;
    QString tickle;
    /// Salted and hashed.
    std::optional<QString> password;
    /// Of agents only: whom they belong to, and the id of that relation.
    std::optional<QString> owner;
    std::optional<QString> assistant;
    std::optional<Computer> computer;
    /// Its chat begins with the first question; others have theirs from the beginning.
    std::optional<bool> unasked;
    /// Shown as online without a connection, as people of the sample world are.
    bool present = false;

    bool isAgent() const { return owner.has_value(); }
};
BOOST_DESCRIBE_STRUCT(Account, (),
                      (id, name, username, email, picture, bio, tickle, password, owner, assistant, computer,
                       unasked, present))

/// What somebody has set for themselves; its id is the account's.
struct Settings {
    QString id;
    /// Names and values belong to the client.
    std::map<QString, QString> app{{"app.dark_mode", "system"}};
    int appRevision = 0;
    bool showOnlineStatus = true;
    bool showLastSeen = true;
    bool showReadReceipts = true;
    bool allowModelTraining = false;
    std::optional<QString> primaryAssistantId;
};
BOOST_DESCRIBE_STRUCT(Settings, (),
                      (id, app, appRevision, showOnlineStatus, showLastSeen, showReadReceipts,
                       allowModelTraining, primaryAssistantId))

/// A token that a client shows; its id is the token.
struct Token {
    QString id;
    QString account;
    bool refreshes = false;
    QString expires;
    /// The refresh token that brought this one, until this one or what came with it is used.
    std::optional<QString> origin;
};
BOOST_DESCRIBE_STRUCT(Token, (), (id, account, refreshes, expires, origin))

/// The last code that was sent to an address.
struct SentCode {
    QString id;
    QString code;
    QString expires;
    /// Wrong codes that were tried, whichever was sent.
    int failures = 0;
    /// Until then none is looked at.
    std::optional<QString> pause;
};
BOOST_DESCRIBE_STRUCT(SentCode, (), (id, code, expires, failures, pause))

/// A sign-in that waits for another device to approve it.
struct DeviceLogin {
    QString id;
    QString expires;
    QString status = "pending";
    std::optional<QString> account;
    /// When its program last asked what has come of it.
    std::optional<QString> asked;
};
BOOST_DESCRIBE_STRUCT(DeviceLogin, (), (id, expires, status, account, asked))

/// Up to where somebody had read at some time.
struct Reading {
    qint64 sequence = 0;
    QString at;
};
BOOST_DESCRIBE_STRUCT(Reading, (), (sequence, at))

struct Member {
    QString account;
    QString role = "member";
    /// Names this stay in the chat; somebody who comes back gets a new one.
    QString membership;
    /// Nothing up to here is shown to this member.
    qint64 cleared = 0;
    /// What was said up to here was said before they came.
    std::optional<qint64> joined;
    /// The latest, oldest first.
    std::vector<Reading> readings;
    bool muted = false;
    bool pinned = false;
    bool receipts = true;

    qint64 read() const { return readings.empty() ? 0 : readings.back().sequence; }
    void readThrough(qint64 sequence, const QString& at) {
        constexpr size_t enough = 200;
        if (readings.size() == enough)
            readings.erase(readings.begin(), readings.begin() + enough / 2);
        readings.push_back({sequence, at});
    }
};
BOOST_DESCRIBE_STRUCT(Member, (),
                      (account, role, membership, cleared, joined, readings, muted, pinned, receipts))

struct Chat {
    QString id;
    /// "direct" or "group"
    QString type = "direct";
    QString title;
    std::vector<Member> members;
    /// The settings of a group, as the API names them.
    QJsonObject metadata;
    /// Of the request that made it, so that a repeated one makes no second chat.
    std::optional<QString> requestId;
    std::optional<QString> picture;
    /// Of a direct chat: where it stands among the others until somebody writes.
    std::optional<QString> created;

    bool isGroup() const { return type == "group"; }
    const Member* member(const QString& account) const {
        for (const auto& member : members)
            if (member.account == account)
                return &member;
        return nullptr;
    }
    Member* member(const QString& account) {
        return const_cast<Member*>(std::as_const(*this).member(account));
    }
};
BOOST_DESCRIBE_STRUCT(Chat, (), (id, type, title, members, metadata, requestId, picture, created))

struct Message {
    QString id;
    QString chat;
    /// Counts from 1 within its chat, without gaps.
    qint64 sequence = 0;
    QString created;
    QString author;
    QString role = "user";
    QJsonObject content;
    std::optional<QString> requestId;
    std::optional<QString> parent;
    std::vector<QString> mentions;
    QJsonObject metadata;
    std::map<QString, std::vector<QString>> reactions;
    bool pinned = false;
    /// Who has deleted it for themselves, and when.
    std::map<QString, QString> deletions;

    QString type() const { return content["content_type"].toString(); }
    bool isRecalled() const { return type() == "recalled"; }
};
BOOST_DESCRIBE_STRUCT(Message, (),
                      (id, chat, sequence, created, author, role, content, requestId, parent, mentions,
                       metadata, reactions, pinned, deletions))

/// A picture, recording or other file; its bytes lie in the media folder under its id.
struct Media {
    QString id;
    QString owner;
    QString name;
    QString type;
    qint64 size = 0;
    std::optional<int> width;
    std::optional<int> height;
    std::optional<double> duration;
    /// The id of a small picture of it.
    std::optional<QString> thumbnail;
    /// Until when it is kept; none for ever.
    std::optional<QString> expires;
    /// Only its owner may have it.
    std::optional<bool> isPrivate;

    bool isExpired(const QString& now) const { return expires && *expires <= now; }
};
BOOST_DESCRIBE_STRUCT(Media, (),
                      (id, owner, name, type, size, width, height, duration, thumbnail, expires, isPrivate))

} // namespace service
