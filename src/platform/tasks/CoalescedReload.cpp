#include "CoalescedReload.h"

Task<> CoalescedReload::catchUp() {
    reloadRequested |= std::exchange(due, false);
    if (reloadRequested && !work)
        work = SharedTask(run());
    if (const auto present = work)
        co_await present.value();
}

Task<> CoalescedReload::now() {
    expect();
    co_await catchUp();
}

Task<std::monostate> CoalescedReload::run() {
    try {
        while (std::exchange(reloadRequested, false)) {
            begin();
            try {
                co_await read();
            } catch (const std::exception&) {
                // A request that came during this load needs another one, which may succeed.
                if (!reloadRequested)
                    throw;
            }
        }
    } catch (...) {
        work = {};
        throw;
    }
    work = {};
    co_return {};
}
