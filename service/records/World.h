#pragma once

#include "AccountRecords.h"
#include "AgentRecords.h"
#include "ContactRecords.h"
#include "ContentRecords.h"
#include "FoldedText.h"
#include "GroupRecords.h"
#include "Records.h"
#include "Table.h"

#include <QDateTime>
#include <QTemporaryDir>
#include <chrono>

namespace service {

QString newId();
/// A long random text for tokens, safe in addresses.
QString newSecret();

/// The service's records, files and clock.
class World {
public:
    /// Without a folder, everything is deleted with this object.
    explicit World(const QString& folder = {});
    ~World();

    QDateTime now() const;
    /// A time in the format of the API, by default now.
    QString stamp(std::chrono::milliseconds later = {}) const;
    static QString stamp(const QDateTime& time);
    void advance(std::chrono::milliseconds span) { ahead += span; }

    /// Finds an account by its username or email address, ignoring case.
    const Account* accountNamed(const QString& name) const;
    /// All people, sorted by name.
    std::vector<const Account*> people() const;
    AgentPolicy policyOf(const QString& agent) const;
    AgentPlace placeOf(const QString& agent) const;
    /// Whether the agent receives messages. It doesn't while it is being set up, or if its computer is off.
    bool isReachable(const QString& agent) const;
    /// In hundredths of a credit.
    qint64 creditsOf(const QString& account) const;
    /// Whether one of the two has blocked the other.
    bool isBlocked(const QString& account, const QString& other) const;
    /// Whether others learn what this member of a chat has read.
    bool showsReading(const Member& member) const;
    /// Sets whether the agent may use this connected service of its owner.
    void grant(const QString& agent, const QString& provider, bool granted);

    const Media& storeMedia(Media media, const QByteArray& bytes);
    QString fileOf(const QString& media) const;

private:
    std::chrono::milliseconds ahead{};
    /// Contains the media if there is no folder. Created on first use.
    mutable std::unique_ptr<QTemporaryDir> temporary;
    const QString folder;
    Storage storage;

public:
    Table<Account> accounts{storage, "account"};
    Table<Settings> settings{storage, "settings"};
    Table<Token> tokens{storage, "token"};
    Table<SentCode> codes{storage, "code"};
    Table<DeviceLogin> logins{storage, "login"};
    Table<Chat> chats{storage, "chat"};
    Table<Message> messages{storage, "message"};
    Table<Media> media{storage, "media"};

    Table<Relation> relations{storage, "relation"};
    Table<PrivateNotes> notes{storage, "notes"};
    Table<ContactRequest> contactRequests{storage, "contactRequest"};
    Table<Discovery> discoveries{storage, "discovery"};
    Table<AgentPolicy> policies{storage, "policy"};
    Table<AgentPlace> places{storage, "agentPlace"};
    Table<Sandbox> sandboxes{storage, "sandbox"};
    Table<Mailbox> mailboxes{storage, "mailbox"};
    Table<Mail> mails{storage, "mail"};
    Table<PhoneLine> phoneLines{storage, "phoneLine"};
    Table<VoiceSession> voiceSessions{storage, "voiceSession"};
    Table<Automation> automations{storage, "automation"};
    Table<Artifact> artifacts{storage, "artifact"};
    Table<GroupInvitation> groupInvitations{storage, "groupInvitation"};
    Table<JoinRequest> joinRequests{storage, "joinRequest"};
    Table<GroupLink> groupLinks{storage, "groupLink"};
    Table<PersonalInvitation> invitations{storage, "invitation"};
    Table<Report> reports{storage, "report"};

    Table<SignInMethods> signInMethods{storage, "signInMethods"};
    Table<NotificationSettings> notificationSettings{storage, "notificationSettings"};
    Table<Notice> notices{storage, "notice"};
    Table<NoticeState> noticeStates{storage, "noticeState"};
    Table<Post> posts{storage, "post"};
    Table<CreditEntry> credits{storage, "credit"};
    Table<ConnectedService> connections{storage, "connection"};
    Table<ConnectionAttempt> connectionAttempts{storage, "connectionAttempt"};
    Table<VaultRecord> vault{storage, "vaultRecord"};
    Table<LibraryFile> library{storage, "libraryFile"};
    Table<Sticker> stickers{storage, "sticker"};
    Table<StickerCollection> stickerCollections{storage, "stickerCollection"};
    Table<Page> pages{storage, "page"};
    Table<Song> songs{storage, "song"};
    Table<LocationShare> locations{storage, "location"};
};

} // namespace service
