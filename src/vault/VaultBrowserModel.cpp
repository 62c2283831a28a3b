#include "VaultBrowserModel.h"

#include <algorithm>

void VaultBrowserModel::begin() {
    account.setBinding([this] { return store->session.currentProfile().label(); });
    title.setBinding([this] {
        const auto& draft = store->draft.value();
        return draft ? vaultTitle(draft->kind) : vaultTitle(category);
    });
    emptyTitle.setBinding([this] {
        return store->unavailable         ? tr("Vault unavailable")
               : rows.count > 0           ? QString()
               : store->busy              ? tr("Loading…")
               : search.value().isEmpty() ? tr("No items yet")
                                          : tr("No matches");
    });
    std::vector<Choice> offered;
    for (const auto kind : vaultKinds)
        offered.push_back({int(kind), vaultTitle(kind), vaultIcon(kind)});
    kinds.set(std::move(offered));
    store->items.onChange(this, &VaultBrowserModel::update);
    category.onChange(this, &VaultBrowserModel::update);
    search.onChange(this, &VaultBrowserModel::update);
    connect(store, &VaultStore::saved, this, [this] { choose(int(VaultCategory::all)); });
    update();
}

std::vector<const VaultItem*> VaultBrowserModel::itemsIn(VaultCategory wanted) const {
    std::vector<const VaultItem*> found;
    for (const auto& item : store->items.value())
        if (wanted == VaultCategory::all || vaultCategory(item.kind) == wanted)
            found.push_back(&item);
    return found;
}

void VaultBrowserModel::update() {
    std::vector<Choice> counted;
    for (const auto each : vaultCategories)
        counted.push_back(
            {int(each), tr("%1 (%2)").arg(vaultTitle(each)).arg(itemsIn(each).size()), vaultIcon(each)});
    categories.set(std::move(counted));

    std::vector<Row> found;
    const auto items = itemsIn(category);
    for (const auto kind : vaultKinds) {
        auto heading = vaultTitle(kind);
        for (const auto* item : items) {
            const auto summary = item->summary();
            if (item->kind == kind && (item->title.contains(search, Qt::CaseInsensitive) ||
                                       summary.contains(search, Qt::CaseInsensitive)))
                found.push_back({.id = item->id,
                                 .title = item->title,
                                 .summary = summary,
                                 .iconName = vaultIcon(kind),
                                 .heading = std::exchange(heading, QString())});
        }
        if (heading.isEmpty())
            found.back().last = true;
    }
    rows.set(std::move(found));
}

void VaultBrowserModel::choose(int chosen) {
    category = VaultCategory(chosen);
    search = QString();
}

void VaultBrowserModel::edit(VaultDraft draft) {
    store->error = QString();
    store->draft = std::move(draft);
}

void VaultBrowserModel::add(int kind) {
    edit(VaultDraft(VaultKind(kind)));
}

void VaultBrowserModel::open(int row) {
    const auto item = std::ranges::find(store->items.value(), rows.at(row).id, &VaultItem::id);
    edit(VaultDraft(*item));
}

#include "moc_VaultBrowserModel.cpp"
