#pragma once

#include "Records.h"
#include "Table.h"

#include <QDateTime>
#include <QTemporaryDir>
#include <chrono>

namespace service {

QString newId();
/// A long random text for tokens, safe in addresses.
QString newSecret();

/// Without capitals and accents.
QString folded(const QString& text);

/// The service's records, files and clock.
class World {
public:
    /// Without a folder everything is gone with the object.
    explicit World(const QString& folder = {});
    ~World();

    QDateTime now() const;
    /// The time as the API writes it.
    QString stamp(std::chrono::milliseconds later = {}) const;
    static QString stamp(const QDateTime& time);
    void advance(std::chrono::milliseconds span) { ahead += span; }

    /// By username or e-mail address, in any letter case.
    const Account* accountNamed(const QString& name) const;
    /// The people, by name.
    std::vector<const Account*> people() const;

    const Media& keep(Media media, const QByteArray& bytes);
    QString fileOf(const QString& media) const;

private:
    std::chrono::milliseconds ahead{};
    /// Holds the media when there is no folder; made when it is needed.
    mutable std::unique_ptr<QTemporaryDir> temporary;
    const QString folder;
    Storage storage;

public:
    Table<Account> accounts{storage, "account"};
    Table<Settings> settings{storage, "settings"};
    Table<Token> tokens{storage, "token"};
    Table<EmailCode> codes{storage, "code"};
    Table<DeviceLogin> logins{storage, "login"};
    Table<Chat> chats{storage, "chat"};
    Table<Message> messages{storage, "message"};
    Table<Media> media{storage, "media"};
};

} // namespace service
