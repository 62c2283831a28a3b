#include "VynDirectoryModel.h"

#include "FoldedText.h"

bool VynDirectoryModel::isWanted(const ManagedVyn& vyn) const {
    const auto text = foldedForSearch(query);
    return foldedForSearch(vyn.name()).contains(text) || foldedForSearch('@' + vyn.username()).contains(text);
}

void VynDirectoryModel::choose(int row) {
    if (row >= 0 && row < rows.rowCount())
        Q_EMIT chosen(ManagedVyn(rows.at(row).vyn));
}

void VynDirectoryModel::update() {
    std::vector<VynRow> next;
    bool hasNone = true;
    sources.observe([&] {
        const auto vyns = choosing ? info->mainChoices() : info->vyns.value();
        hasNone = vyns.empty();
        for (const auto& vyn : vyns)
            if (choosing || isWanted(vyn))
                next.push_back({.id = vyn.id, .vyn = vyn});
    });
    empty = hasNone;
    rows.set(std::move(next));
}

#include "moc_VynDirectoryModel.cpp"
