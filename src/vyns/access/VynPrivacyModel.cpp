#include "VynPrivacyModel.h"

#include "PartRegistry.h"

#include <algorithm>

void VynPrivacyModel::begin() {
    policy = makeSharedDeletedLater<VynPolicyAccess>(info->session, info->vyn.value().profile.id);
    access = policy.get();
    audiences.setBinding([this] {
        static const std::array names{tr("Only you"), tr("Anyone"), tr("Contacts")};
        QStringList audiences;
        for (const int visibility : offered())
            audiences.append(names[size_t(visibility)]);
        return audiences;
    });
    audience.setBinding([this] {
        const auto all = offered();
        return int(std::ranges::find(all, info->vyn.value().profile.visibility) - all.begin());
    });
    settings.setBinding([this] {
        const auto& known = policy->policy.value();
        return QList<bool>{known.paused, known.manageContactRequests, known.allowPostEngagement};
    });
}

std::vector<int> VynPrivacyModel::offered() const {
    const auto& vyn = info->vyn.value();
    // The main agent can't be hidden from others.
    return vyn.main && vyn.profile.visibility != 0 ? std::vector{2, 1} : std::vector{0, 2, 1};
}

void VynPrivacyModel::choose(int audience) {
    policy->changeVisibility(info->shared_from_this(), offered().at(size_t(audience)));
}

void VynPrivacyModel::changeSetting(int setting, bool on) {
    policy->changeSetting(VynPolicy::Setting(setting), on);
}

#include "moc_VynPrivacyModel.cpp"
