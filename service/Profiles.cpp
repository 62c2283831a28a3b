#include "Profiles.h"

#include "Areas.h"
#include "KeptFiles.h"
#include "Service.h"

#include <QPasswordDigestor>
#include <QRegularExpression>

namespace service {

namespace {

struct ProfileChange {
    std::optional<QString> displayName;
    std::optional<QString> username;
    std::optional<int> visibility;
};
BOOST_DESCRIBE_STRUCT(ProfileChange, (), (displayName, username, visibility))

struct TextChange {
    std::optional<QString> bio;
    std::optional<QString> tickleText;
};
BOOST_DESCRIBE_STRUCT(TextChange, (), (bio, tickleText))

struct PasswordChange {
    QString newPassword;
    std::optional<QString> currentPassword;
};
BOOST_DESCRIBE_STRUCT(PasswordChange, (), (newPassword, currentPassword))

QString hashed(const QString& password, const QString& salt) {
    const auto key = QPasswordDigestor::deriveKeyPbkdf2(QCryptographicHash::Sha256, password.toUtf8(),
                                                        salt.toUtf8(), 20000, 32);
    return salt + ':' + QString::fromLatin1(key.toHex());
}

QJsonObject ownRecord(const Service& service, const Account& account) {
    auto record = service.wire.account(account);
    record["visibility"] = service.contacts.discovery(account).visibility;
    return record;
}

QJsonValue changeProfile(Service& service, const Call& call) {
    const auto change = call.body<ProfileChange>();
    checkNames(service.world, call.caller, change.displayName, change.username);
    if (change.visibility) {
        if (*change.visibility < 0 || *change.visibility > 2)
            throw Refusal{400, "There is no such audience."};
        auto discovery = service.contacts.discovery(call.caller);
        discovery.visibility = *change.visibility;
        service.world.discoveries.add(discovery);
    }
    auto& account = service.world.accounts.edit(call.caller.id);
    account.name = change.displayName.value_or(account.name);
    account.username = change.username.value_or(account.username);
    return ownRecord(service, account);
}

QJsonValue changePicture(Service& service, const Call& call) {
    const auto& picture = keepFile(service.world, call);
    if (!picture.width)
        throw Refusal{400, "This is no picture."};
    service.world.accounts.edit(call.caller.id).picture = picture.id;
    return QJsonObject{{"avatar_url", service.wire.pictureUrl(call.caller)}};
}

QJsonValue changePassword(Service& service, const Call& call) {
    const auto change = call.body<PasswordChange>();
    const auto& old = call.caller.password;
    if (old && hashed(change.currentPassword.value_or(QString()), old->section(':', 0, 0)) != *old)
        throw Refusal{400, "The current password is wrong."};
    if (change.newPassword.toUcs4().size() < 8)
        throw Refusal{400, "A password has at least 8 characters."};
    service.world.accounts.edit(call.caller.id).password = hashed(change.newPassword, newSecret());
    // All other devices have to sign in again with the new password.
    service.sessions.revoke(call.caller.id);
    return QJsonObject{{"user", service.wire.account(call.caller)},
                       {"tokens", toJson(service.sessions.begin(call.caller.id), Keys::snakeCase)}};
}

QJsonValue publicProfile(const Service& service, const Request& request) {
    const auto* account = service.world.accountNamed(request.segment("username"));
    if (!account || account->username.compare(request.segment("username"), Qt::CaseInsensitive) != 0 ||
        service.contacts.discovery(*account).visibility != 1)
        throw Refusal{404, "There is no such profile."};
    return QJsonObject{{"user", service.wire.person(*account)},
                       {"profile", QJsonObject{{"user_id", account->id}, {"bio", account->bio}}}};
}

QJsonObject personalProfile(const Account& account) {
    return {{"user_id", account.id}, {"bio", account.bio}, {"tickle_text", account.tickle}};
}

QJsonValue changeTexts(Service& service, const Call& call) {
    const auto change = call.body<TextChange>();
    for (const auto& text : {change.bio, change.tickleText})
        if (text && text->toUcs4().size() > 500)
            throw Refusal{400, "Use up to 500 characters."};
    auto& account = service.world.accounts.edit(call.caller.id);
    account.bio = change.bio.value_or(account.bio);
    account.tickle = change.tickleText.value_or(account.tickle);
    return personalProfile(account);
}

} // namespace

void checkNames(const World& world, const Account& account, const std::optional<QString>& name,
                const std::optional<QString>& username) {
    if (name && (name->trimmed().isEmpty() || name->toUcs4().size() > 100))
        throw Refusal{400, "A name has 1 to 100 characters."};
    if (!username)
        return;
    static const QRegularExpression form("^[A-Za-z0-9_][A-Za-z0-9._-]{1,48}[A-Za-z0-9_]$");
    if (!form.match(*username).hasMatch())
        throw Refusal{400, "This username can’t be used."};
    if (const auto* holder = world.accountNamed(*username); holder && holder != &account)
        throw Refusal{409, "This username is taken."};
}

void serveProfiles(Service& service) {
    auto& api = service.api;
    api.route("GET", "/users/me", [&](const Call& call) { return ownRecord(service, call.caller); });
    api.route("PATCH", "/users/me", [&](const Call& call) { return changeProfile(service, call); });
    api.route("POST", "/users/me/avatar", [&](const Call& call) { return changePicture(service, call); });
    api.route("POST", "/auth/password", [&](const Call& call) { return changePassword(service, call); });
    api.route("GET", "/users/me/profile", [](const Call& call) { return personalProfile(call.caller); });
    api.route("PATCH", "/users/me/profile", [&](const Call& call) { return changeTexts(service, call); });
    api.open("GET", "/users/public/{username}",
             [&](const auto& request) { return publicProfile(service, request); });
}

} // namespace service
