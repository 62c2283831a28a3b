#include "APIRequest.h"
#include "AppStateViewModel.h"
#include "NetworkError.h"
#include "ProfileField.h"
#include "StartAndWait.h"

#include <QJsonObject>
#include <QScopeGuard>

// Changes to the person's own profile and password, which also update the saved sign-in.

namespace {

struct Photo {
    QString avatarUrl;
};
BOOST_DESCRIBE_STRUCT(Photo, (), (avatarUrl))

struct PasswordChange {
    Account user;
    TokenResponse tokens;
};
BOOST_DESCRIBE_STRUCT(PasswordChange, (), (user, tokens))

constexpr qsizetype minPasswordLength = 8;

void addField(QJsonObject& fields, const QString& key, ProfileField::Field field,
              const std::optional<QString>& value) {
    if (!value)
        return;
    if (ProfileField::validation(field, *value))
        throw NetworkError(NetworkError::Kind::invalidResponse);
    fields[key] = ProfileField::normalized(field, *value);
}

} // namespace

Account AppStateViewModel::editableAccount(const QString& id) const {
    const auto active = account();
    if (!active || active->id != id || busy || !switchingID.value().isEmpty())
        throw NetworkError(NetworkError::Kind::unavailable);
    return *active;
}

Task<> AppStateViewModel::storeProfile(Account account) {
    co_await change([account](SavedSessions& sessions) { sessions.update(account); });
}

Task<> AppStateViewModel::updateProfile(QString id, ProfileChange changes) {
    const auto old = editableAccount(id);
    busy = true;
    // Update the saved account even if the page has closed.
    co_await startAndWait(scope, [=, this] { return sendProfile(old, changes); });
}

Task<> AppStateViewModel::sendProfile(Account old, ProfileChange changes) {
    const auto done = qScopeGuard([this] { busy = false; });
    QJsonObject fields;
    addField(fields, "display_name", ProfileField::name, changes.name);
    addField(fields, "username", ProfileField::username, changes.username);
    if (!fields.isEmpty()) {
        auto fresh = co_await authenticated<Account>(APIRequest("/users/me", HTTPMethod::patch).json(fields));
        const auto name = fields["username"];
        if (fresh.id != old.id || !account() ||
            (name.isString() && fresh.username.value_or(QString()).toLower() != name.toString().toLower()))
            throw NetworkError(NetworkError::Kind::invalidResponse);
        fresh.hasPassword = old.hasPassword;
        if (!fresh.userType)
            fresh.userType = old.userType;
        co_await storeProfile(fresh);
    }
    if (changes.photo) {
        const auto photo =
            co_await authenticated<Photo>(APIRequest("/users/me/avatar", HTTPMethod::post)
                                              .multipart("avatar.jpg", "image/jpeg", *changes.photo));
        auto fresh = account();
        if (!fresh || fresh->id != old.id)
            throw NetworkError(NetworkError::Kind::unavailable);
        fresh->avatarUrl = photo.avatarUrl;
        co_await storeProfile(*fresh);
    }
}

Task<> AppStateViewModel::updatePassword(QString id, QString current, QString fresh) {
    const auto old = editableAccount(id);
    if (fresh.toUcs4().size() < minPasswordLength)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    // When the service has accepted the change, the old tokens become invalid. Save the new ones even if the
    // page has closed.
    co_await startAndWait(scope, [this, old, current, fresh]() -> Task<> {
        busy = true;
        const auto done = qScopeGuard([this] { busy = false; });
        const auto start = sessionID.value();

        QJsonObject body{{"new_password", fresh}};
        if (old.hasPassword.value_or(true))
            body["current_password"] = current;
        auto login =
            co_await authenticated<PasswordChange>(APIRequest("/auth/password", HTTPMethod::post).json(body));
        if (login.user.id != old.id || login.tokens.accessToken.isEmpty() ||
            login.tokens.refreshToken.value_or(QString()).isEmpty())
            throw NetworkError(NetworkError::Kind::invalidResponse);
        login.tokens.account = login.user;
        co_await activate(login.tokens, start);
    });
}
