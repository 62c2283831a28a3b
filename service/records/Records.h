#pragma once

#include <QJsonObject>
#include <QString>
#include <boost/describe.hpp>
#include <map>
#include <optional>
#include <vector>

/// The records of the service. Times are texts in UTC, in the format of the API, and can be compared as text.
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
    /// Only for agents: the owner, and the id that the agent has as the owner's assistant.
    std::optional<QString> owner;
    std::optional<QString> assistant;
    std::optional<Computer> computer;
    /// Whether the agent's chat is only created by the first message. Other agents have a chat from the
    /// beginning.
    std::optional<bool> unasked;
    /// Whether the account is shown as online without a connection, like people of the sample world.
    bool present = false;

    bool isAgent() const { return owner.has_value(); }
};
BOOST_DESCRIBE_STRUCT(Account, (),
                      (id, name, username, email, picture, bio, tickle, password, owner, assistant, computer,
                       unasked, present))

/// The settings of an account, with the same id.
struct Settings {
    QString id;
    /// The client's own settings, whose names and values the service doesn't know.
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

/// An access or refresh token of a client. Its id is the token itself.
struct Token {
    QString id;
    QString account;
    bool refreshes = false;
    QString expires;
    /// The refresh token that was exchanged for this one. Reset when this token or the one issued with it is
    /// used.
    std::optional<QString> origin;
};
BOOST_DESCRIBE_STRUCT(Token, (), (id, account, refreshes, expires, origin))

/// The last code that was sent to an address.
struct SentCode {
    QString id;
    QString code;
    QString expires;
    /// The number of wrong codes that were entered, also for earlier codes.
    int failures = 0;
    /// Until when all codes are refused.
    std::optional<QString> pause;
};
BOOST_DESCRIBE_STRUCT(SentCode, (), (id, code, expires, failures, pause))

/// A sign-in that waits for another device to approve it.
struct DeviceLogin {
    QString id;
    QString expires;
    QString status = "pending";
    std::optional<QString> account;
    /// When the waiting program last asked for the status.
    std::optional<QString> asked;
};
BOOST_DESCRIBE_STRUCT(DeviceLogin, (), (id, expires, status, account, asked))

/// The last message that somebody had read at a certain time.
struct Reading {
    qint64 sequence = 0;
    QString at;
};
BOOST_DESCRIBE_STRUCT(Reading, (), (sequence, at))

struct Member {
    QString account;
    QString role = "member";
    /// Identifies the membership. A member who leaves the chat and returns gets a new one.
    QString membership;
    /// Messages up to this sequence id are hidden from the member.
    qint64 cleared = 0;
    /// The sequence id of the last message before the member joined.
    std::optional<qint64> joined;
    /// The latest readings, the oldest first.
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
    /// The id of the request that has created the group, so that a repeated one doesn't create a second
    /// group.
    std::optional<QString> requestId;
    std::optional<QString> picture;
    /// Determines the place of a direct chat in the inbox until it contains messages.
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
    /// The accounts that have deleted the message for themselves, and when.
    std::map<QString, QString> deletions;

    QString type() const { return content["content_type"].toString(); }
    bool isRecalled() const { return type() == "recalled"; }
};
BOOST_DESCRIBE_STRUCT(Message, (),
                      (id, chat, sequence, created, author, role, content, requestId, parent, mentions,
                       metadata, reactions, pinned, deletions))

/// A picture, recording or other file. Its content is in the media folder, in a file with this id as its
/// name.
struct Media {
    QString id;
    QString owner;
    QString name;
    QString type;
    qint64 size = 0;
    std::optional<int> width;
    std::optional<int> height;
    std::optional<double> duration;
    /// The id of the thumbnail.
    std::optional<QString> thumbnail;
    /// When the file expires; empty if it never does.
    std::optional<QString> expires;
    /// Whether the file belongs to no chat. The id alone isn't enough to load it then.
    std::optional<bool> isPrivate;

    bool isExpired(const QString& now) const { return expires && *expires <= now; }
};
BOOST_DESCRIBE_STRUCT(Media, (),
                      (id, owner, name, type, size, width, height, duration, thumbnail, expires, isPrivate))

} // namespace service
