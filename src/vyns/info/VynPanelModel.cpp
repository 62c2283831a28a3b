#include "VynPanelModel.h"

#include "Clock.h"

void VynPanelModel::begin() {
    const auto& vyn = source.value();
    own = makeForViews<VynInfoModel>(store->session, vyn.id.isEmpty() ? std::nullopt : std::optional(vyn));
    openChange = own->contacts.addNotifier([this] { readAhead(); });
    info = own.get();
    own->startReload();
}

/// Whoever only passes by an agent loads nothing.
void VynPanelModel::readAhead() {
    reading.reset();
    if (info->contacts)
        reading = scope.start([info = own]() -> Task<> {
            co_await sleepFor(150ms);
            co_await info->prepareAccess();
        });
}

#include "moc_VynPanelModel.cpp"
