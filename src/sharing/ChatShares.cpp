#include "ChatShares.h"

#include "OpenedAddresses.h"

#include <algorithm>

ChatShares::ChatShares() {
    first.setBinding([this] { return queue.value().empty() ? QString() : queue.value().front().folder; });
    connect(&OpenedAddresses::shared(), &OpenedAddresses::opened, this, &ChatShares::receive);
}

void ChatShares::begin() {
    account = model->session().account.id;
    connect(model, &AppStateViewModel::sessionBegan, this,
            [this](const Session& session) { follow(session.account.id); });
}

void ChatShares::follow(const QString& next) {
    const auto last = std::exchange(account, next);
    // The packages were meant for the previous account. Keep them if its user only has to sign in again.
    if (last.isEmpty() || model->expiring)
        return;
    for (const auto& package : queue.value())
        package.discard();
    queue = std::vector<SharePackage>();
    issue = QString();
}

void ChatShares::receive(const QString& address) {
    const auto id = SharePackage::identifier(address);
    auto packages = queue.value();
    if (!id || std::ranges::find(packages, *id, &SharePackage::id) != packages.end())
        return;
    try {
        packages.push_back(SharePackage::read(*id, SharePackage::container()));
        queue = std::move(packages);
    } catch (const std::exception&) {
        issue = tr("Couldn’t open the shared items. Share them again.");
    }
}

std::optional<SharePackage> ChatShares::find(const QString& folder) const {
    const auto& packages = queue.value();
    const auto found = std::ranges::find(packages, folder, &SharePackage::folder);
    return found == packages.end() ? std::nullopt : std::optional(*found);
}

void ChatShares::finish(const QString& folder) {
    const auto package = find(folder);
    if (!package)
        return;
    auto packages = queue.value();
    std::erase(packages, *package);
    queue = std::move(packages);
    package->discard();
}

#include "moc_ChatShares.cpp"
