#include "NewsRead.h"

Task<> NewsRead::catchUp() {
    again |= std::exchange(due, false);
    if (again && !work)
        work = SharedTask(run());
    if (const auto present = work)
        co_await present.value();
}

Task<> NewsRead::now() {
    expect();
    co_await catchUp();
}

Task<std::monostate> NewsRead::run() {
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
