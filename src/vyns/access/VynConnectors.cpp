#include "VynConnectors.h"

#include "PendingWork.h"

Task<VynAccess::Show> VynConnectors::load() {
    co_await session.get<PendingWork>().changesEnded();
    co_return [this, response = co_await VynGrants::load(vyn, session)] { services.set(response); };
}

void VynConnectors::toggleConnector(int row) {
    change([this, shown = services.at(row)] { return toggleConnector(shown); });
}

Task<VynAccess::Show> VynConnectors::toggleConnector(VynGrants::Service service) {
    co_await VynGrants::change(service, vyn, session);
    co_return co_await load();
}

#include "moc_VynConnectors.cpp"
