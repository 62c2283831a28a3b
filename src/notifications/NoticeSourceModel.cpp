#include "NoticeSourceModel.h"

#include "APIRequest.h"
#include "NetworkError.h"

NoticeSourceModel::NoticeSourceModel() {
    comment.setBinding([this] {
        const auto id = source.value().comment;
        return id.isNull() ? QString() : id.toString(QUuid::WithoutBraces);
    });
}

void NoticeSourceModel::load() {
    loading.begin([this] { return fetch(); });
}

Task<> NoticeSourceModel::fetch() {
    if (source.value().kind == NoticeSource::profile) {
        co_await fetchProfile();
    } else {
        post = co_await NoticePost::load(store->session, source.value().id);
        hasPost = true;
    }
}

Task<> NoticeSourceModel::fetchProfile() {
    const auto id = source.value().id;
    const auto person = co_await store->session.read<Person>(
        APIRequest("/users/" + id.toString(QUuid::WithoutBraces), HTTPMethod::get));
    if (QUuid::fromString(person.id) != id)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    profile = ProfileSubject::of(person);
    hasProfile = true;
}

#include "moc_NoticeSourceModel.cpp"
