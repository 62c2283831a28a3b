#include "LinkPagesModel.h"

#include "APIRequest.h"
#include "ChatLinks.h"
#include "NetworkError.h"
#include "ProfileField.h"

void LinkPagesModel::componentComplete() {
    connect(&room->session.get<ChatLinks>(), &ChatLinks::pageWanted, this,
            [this](const QUrl& link, const QString& chat) {
                if (chat == room->id() && windowActive)
                    follow(link);
            });
}

void LinkPagesModel::follow(const QUrl& link) {
    const auto destination = LinkDestination::of(link);
    if (destination)
        std::visit([this](const auto& place) { open(place); }, destination->place);
}

void LinkPagesModel::open(const LinkDestination::Profile& profile) {
    username = profile.username;
    loadProfile();
    Q_EMIT profileWanted();
}

void LinkPagesModel::loadProfile() {
    loading.reset();
    failed = false;
    loading = scope.start(fetch(username));
}

Task<> LinkPagesModel::fetch(QString name) {
    try {
        if (ProfileField::normalized(ProfileField::username, name) != name)
            throw NetworkError(NetworkError::Kind::unavailable);
        const auto person =
            co_await room->session.read<Person>(APIRequest("/users/by-username/" + name, HTTPMethod::get));
        if (QUuid(person.id).isNull() || !person.username ||
            person.username->compare(name, Qt::CaseInsensitive) != 0)
            throw NetworkError(NetworkError::Kind::invalidResponse);
        Q_EMIT profileFound(ProfileSubject::of(person));
    } catch (const std::exception&) {
        failed = true;
    }
}

#include "moc_LinkPagesModel.cpp"
