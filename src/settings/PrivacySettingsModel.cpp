#include "PrivacySettingsModel.h"

#include "AccountPrivacy.h"
#include "Hosts.h"

namespace {

using Setting = AccountPrivacy::Setting;

constexpr std::array settings{Setting::online, Setting::lastSeen, Setting::receipts};

} // namespace

PrivacySettingsModel::PrivacySettingsModel() {
    store.onChange(this, &PrivacySettingsModel::follow);
}

void PrivacySettingsModel::follow() {
    auto& privacy = store->session.get<AccountPrivacy>();
    states.setBinding([&privacy] {
        const auto& known = privacy.values.value();
        return known ? QList<bool>{known->showOnlineStatus, known->showLastSeen, known->showReadReceipts}
                     : QList<bool>();
    });
    offersTraining.setBinding([&privacy] { return privacy.trainingChoice().has_value(); });
    training.setBinding([&privacy] { return privacy.trainingChoice().value_or(false); });
    saving.setBinding([&privacy] { return privacy.saving.value(); });
    error.setBinding([&privacy] { return privacy.error.value(); });
    if (!privacy.canManageDiscovery())
        return;
    profile = &privacy.profile;
    number = &privacy.number;
}

QUrl PrivacySettingsModel::exportAddress() const {
    // The path is the value of a query item, so its slashes have to be encoded. `QUrlQuery` wouldn't do that.
    return QUrl::fromEncoded("https://" + Hosts::current().web.toUtf8() +
                             "/login?redirect=%2Fapp%2Fsettings%2Fdata-controls");
}

void PrivacySettingsModel::refresh() {
    store->session.get<AccountPrivacy>().startRefresh();
}

void PrivacySettingsModel::change(int state, bool on) {
    store->session.get<AccountPrivacy>().startUpdate(settings.at(size_t(state)), on);
}

void PrivacySettingsModel::allowTraining(bool allowed) {
    store->session.get<AccountPrivacy>().startUpdate(Setting::training, allowed);
}

#include "moc_PrivacySettingsModel.cpp"
