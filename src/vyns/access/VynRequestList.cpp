#include "VynRequestList.h"

#include "PendingWork.h"

Task<VynAccess::Show> VynRequestList::load() {
    co_await session.get<PendingWork>().changesEnded();
    co_return [this, response = co_await VynRequests::load(vyn, session)] { requests = response; };
}

#include "moc_VynRequestList.cpp"
