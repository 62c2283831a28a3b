#include "VynRequestList.h"

#include "PendingWork.h"

Task<VynAccess::Show> VynRequestList::load() {
    co_await session.get<PendingWork>().changesEnded();
    co_return [this, told = co_await VynRequests::load(vyn, session)] { requests = told; };
}

#include "moc_VynRequestList.cpp"
