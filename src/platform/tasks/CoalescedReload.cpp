#include "CoalescedReload.h"

Task<> CoalescedReload::catchUp() {
    again |= std::exchange(due, false);
    if (again && !work)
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
        while (std::exchange(again, false)) {
            begin();
            co_await read();
        }
    } catch (...) {
        work = {};
        throw;
    }
    work = {};
    co_return {};
}
