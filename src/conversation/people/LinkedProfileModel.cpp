#include "LinkedProfileModel.h"

#include "APIRequest.h"
#include "Hosts.h"
#include "NetworkError.h"
#include "ProfileField.h"

#include <QRegularExpression>

QString LinkedProfileModel::usernameIn(const QUrl& link) {
    if (link.scheme() != u"https" || link.hasQuery() || link.hasFragment() || !Hosts::current().isWeb(link))
        return {};
    static const QRegularExpression profile(QRegularExpression::anchoredPattern("/@([A-Za-z0-9_.-]+)/?"));
    const auto name = profile.match(link.path(QUrl::FullyEncoded)).captured(1);
    return ProfileField::validation(ProfileField::username, name) ? QString() : name;
}

bool LinkedProfileModel::follow(const QUrl& link) {
    username = usernameIn(link);
    if (username.isEmpty())
        return false;
    subject = ProfileSubject();
    load();
    return true;
}

void LinkedProfileModel::load() {
    loading.restart([this] { return fetch(); });
}

Task<> LinkedProfileModel::fetch() {
    const auto person =
        co_await store->session.read<Person>(APIRequest("/users/by-username/" + username, HTTPMethod::get));
    if (QUuid(person.id).isNull() ||
        person.username.value_or(QString()).compare(username, Qt::CaseInsensitive) != 0)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    subject = ProfileSubject::of(person);
    Q_EMIT found();
}

#include "moc_LinkedProfileModel.cpp"
