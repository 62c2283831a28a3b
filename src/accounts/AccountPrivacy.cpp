#include "AccountPrivacy.h"

#include "APIRequest.h"
#include "NetworkError.h"

#include <QScopeGuard>

namespace {

using Setting = AccountPrivacy::Setting;
using Values = AccountPrivacy::Values;

const QString path = "/users/me/settings";

QString fieldOf(Setting setting) {
    switch (setting) {
    case Setting::online:
        return "show_online_status";
    case Setting::lastSeen:
        return "show_last_seen";
    case Setting::receipts:
        return "show_read_receipts";
    case Setting::training:
        return "allow_model_training";
    }
    return {};
}

std::optional<bool> valueOf(Setting setting, const Values& values) {
    switch (setting) {
    case Setting::online:
        return values.showOnlineStatus;
    case Setting::lastSeen:
        return values.showLastSeen;
    case Setting::receipts:
        return values.showReadReceipts;
    case Setting::training:
        return values.allowModelTraining;
    }
    return std::nullopt;
}

} // namespace

AccountPrivacy::AccountPrivacy(Session session)
    : SessionPart(std::move(session))
    , profile(DiscoverySetting::Field::profile, this->session)
    , number(DiscoverySetting::Field::number, this->session) {}

void AccountPrivacy::end() {
    SessionPart::end();
    profile.end();
    number.end();
}

std::optional<bool> AccountPrivacy::trainingChoice() const {
    const auto& known = values.value();
    return known && session.token() && session.currentProfile().userType != 1 ? known->allowModelTraining
                                                                              : std::nullopt;
}

Task<> AccountPrivacy::refresh() {
    if (saving)
        co_return;
    const int request = ++revision;
    try {
        const auto response = co_await session.read<Values>(APIRequest(path, HTTPMethod::get));
        if (request != revision || !session.token())
            co_return;
        values = response;
        error = QString();
    } catch (const std::exception& failure) {
        if (request == revision && session.token())
            error = describe(failure);
    }
}

Task<> AccountPrivacy::update(Setting setting, bool on) {
    if (!session.token() || saving || !values.value())
        co_return;
    const auto held = setting == Setting::training ? trainingChoice() : valueOf(setting, *values.value());
    if (!held || held == on)
        co_return;
    ++revision;
    saving = true;
    QString problem;
    {
        const auto finished = qScopeGuard([this] { saving = false; });
        try {
            const auto response = co_await session.read<Values>(
                APIRequest(path, HTTPMethod::patch).json({{fieldOf(setting), on}}));
            if (valueOf(setting, response) != on)
                throw NetworkError(NetworkError::Kind::invalidResponse);
            values = response;
            error = QString();
            co_return;
        } catch (const std::exception& failure) {
            problem = describe(failure);
        }
    }
    // The service may have changed the setting even though the request has failed.
    co_await refresh();
    if (session.token())
        error = problem;
}

#include "moc_AccountPrivacy.cpp"
