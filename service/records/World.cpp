#include "World.h"

#include <QDir>
#include <QFile>
#include <QRandomGenerator>
#include <QUuid>
#include <algorithm>

namespace service {

QString newId() {
    return QUuid::createUuid().toString(QUuid::WithoutBraces);
}

QString newSecret() {
    std::array<quint32, 8> random;
    QRandomGenerator::system()->fillRange(random.data(), random.size());
    const auto bytes = QByteArray::fromRawData(reinterpret_cast<const char*>(random.data()), sizeof random);
    return QString::fromLatin1(
        bytes.toBase64(QByteArray::Base64UrlEncoding | QByteArray::OmitTrailingEquals));
}

World::World(const QString& folder)
    : folder(folder)
    , storage(folder.isEmpty() ? QString() : folder + "/service.sqlite") {}

World::~World() {
    // The tables are destroyed before the storage, which needs them to write their changes.
    storage.flush();
}

QDateTime World::now() const {
    return QDateTime::currentDateTimeUtc().addMSecs(ahead.count());
}

QString World::stamp(std::chrono::milliseconds later) const {
    return stamp(now().addMSecs(later.count()));
}

QString World::stamp(const QDateTime& time) {
    return time.toUTC().toString(Qt::ISODateWithMs);
}

const Account* World::accountNamed(const QString& name) const {
    const auto found = std::ranges::find_if(accounts, [&](const auto& entry) {
        const auto& account = entry.second;
        return account.username.compare(name, Qt::CaseInsensitive) == 0 ||
               (!account.email.isEmpty() && account.email.compare(name, Qt::CaseInsensitive) == 0);
    });
    return found == accounts.end() ? nullptr : &found->second;
}

std::vector<const Account*> World::people() const {
    std::vector<const Account*> people;
    for (const auto& [id, account] : accounts)
        if (!account.isAgent())
            people.push_back(&account);
    std::ranges::sort(people, {}, &Account::name);
    return people;
}

qint64 World::creditsOf(const QString& account) const {
    qint64 balance = 0;
    for (const auto& [id, entry] : credits)
        if (entry.account == account)
            balance += entry.amount;
    return balance;
}

bool World::isBlocked(const QString& account, const QString& other) const {
    const auto blocks = [this](const QString& from, const QString& to) {
        const auto* relation = relations.find(relationId(from, to));
        return relation && relation->blocked;
    };
    return blocks(account, other) || blocks(other, account);
}

bool World::showsReading(const Member& member) const {
    const auto* chosen = settings.find(member.account);
    return member.receipts && (!chosen || chosen->showReadReceipts);
}

AgentPolicy World::policyOf(const QString& agent) const {
    const auto* policy = policies.find(agent);
    return policy ? *policy : AgentPolicy{.id = agent};
}

AgentPlace World::placeOf(const QString& agent) const {
    const auto* place = places.find(agent);
    return place ? *place : AgentPlace{.id = agent};
}

bool World::isReachable(const QString& agent) const {
    const auto place = placeOf(agent);
    return !place.away && (!place.setup || place.setup == "cli_connected");
}

void World::grant(const QString& agent, const QString& provider, bool granted) {
    auto policy = policyOf(agent);
    std::erase(policy.grants, provider);
    if (granted)
        policy.grants.push_back(provider);
    policies.add(std::move(policy));
}

const Media& World::storeMedia(Media record, const QByteArray& bytes) {
    record.size = bytes.size();
    QFile file(fileOf(record.id));
    if (!file.open(QFile::WriteOnly) || file.write(bytes) != bytes.size())
        throw std::runtime_error("The service can't write " + file.fileName().toStdString());
    return media.add(std::move(record));
}

QString World::fileOf(const QString& id) const {
    if (folder.isEmpty() && !temporary)
        temporary = std::make_unique<QTemporaryDir>();
    const QDir media(folder.isEmpty() ? temporary->path() : folder + "/media");
    media.mkpath(".");
    return media.filePath(id);
}

} // namespace service
