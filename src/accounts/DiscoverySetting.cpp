#include "DiscoverySetting.h"

#include "APIRequest.h"
#include "NetworkError.h"

#include <QScopeGuard>
#include <algorithm>

namespace {

using Audience = DiscoverySetting::Audience;

struct Profile {
    QString id;
    int visibility;
};
BOOST_DESCRIBE_STRUCT(Profile, (), (id, visibility))

struct Contacts {
    bool phoneDiscoverable;
};
BOOST_DESCRIBE_STRUCT(Contacts, (), (phoneDiscoverable))

APIRequest requestTo(const QString& path, const std::optional<QJsonObject>& change) {
    const APIRequest request(path, change ? HTTPMethod::patch : HTTPMethod::get);
    return change ? request.json(*change) : request;
}

} // namespace

DiscoverySetting::DiscoverySetting(Field field, Session session)
    : SessionPart(std::move(session))
    , field(field) {
    choice.setBinding([this] {
        const auto offered = audiences();
        const auto known = value.value();
        const auto found = known ? std::ranges::find(offered, *known) : offered.end();
        return found == offered.end() ? -1 : int(found - offered.begin());
    });
}

QString DiscoverySetting::title() const {
    return field == Field::profile ? tr("Who can find my profile") : tr("Who can find me by phone number");
}

std::vector<Audience> DiscoverySetting::audiences() const {
    if (field == Field::profile)
        return {Audience::nobody, Audience::contacts, Audience::everyone};
    return {Audience::nobody, Audience::everyone};
}

QStringList DiscoverySetting::choices() const {
    return field == Field::profile ? QStringList{tr("Private"), tr("Contacts"), tr("Everyone")}
                                   : QStringList{tr("No one"), tr("Everyone")};
}

void DiscoverySetting::choose(int choice) {
    scope.start(save(audiences().at(size_t(choice))));
}

Task<> DiscoverySetting::save(Audience audience) {
    const auto offered = audiences();
    if (!value.value() || value.value() == audience || saving ||
        std::ranges::find(offered, audience) == offered.end())
        co_return;
    value = std::nullopt;
    failed = false;
    co_await request(audience);
    // The service may have changed the setting even though the request has failed.
    if (!value.value() && session.token())
        co_await refresh();
    failed = value.value() != audience;
}

Task<> DiscoverySetting::request(std::optional<Audience> wanted) {
    if (saving || session.currentProfile().userType == 1)
        co_return;
    const int number = ++revision;
    saving = wanted.has_value();
    const auto finished = qScopeGuard([&] {
        if (number == revision)
            saving = false;
    });
    try {
        const auto response = co_await sendRequest(wanted);
        if (number != revision)
            co_return;
        value = response;
        failed = wanted && wanted != response;
    } catch (const std::exception&) {
        if (number == revision)
            failed = true;
    }
}

Task<Audience> DiscoverySetting::sendRequest(std::optional<Audience> wanted) const {
    std::optional<QJsonObject> change;
    if (field == Field::number) {
        if (wanted)
            change = {{"phone_discoverable", wanted == Audience::everyone}};
        const auto state = co_await session.read<Contacts>(requestTo("/contacts/state", change));
        co_return state.phoneDiscoverable ? Audience::everyone : Audience::nobody;
    }
    if (wanted)
        change = {{"visibility", int(*wanted)}};
    const auto profile = co_await session.read<Profile>(requestTo("/users/me", change));
    if (profile.id != session.account.id || profile.visibility < 0 || profile.visibility > 2)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    co_return Audience(profile.visibility);
}

#include "moc_DiscoverySetting.cpp"
