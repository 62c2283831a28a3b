#include "LoginItem.h"

#include "DesktopEntry.h"
#include "Worker.h"

LoginItem::LoginItem() {
    refresh();
}

void LoginItem::refresh() {
    if (!busy)
        scope.start(read());
}

void LoginItem::change(bool starts) {
    if (busy)
        return;
    busy = true;
    scope.start(write(starts));
}

Task<> LoginItem::read() {
    const bool starts = co_await inBackground([] { return DesktopEntry::standard().startsAtLogin(); });
    // A change has started in the meantime, and will read the state again.
    if (busy)
        co_return;
    selected = starts;
    failed = false;
}

Task<> LoginItem::write(bool starts) {
    bool done = true;
    try {
        co_await inBackground([starts] { DesktopEntry::standard().setStartsAtLogin(starts); });
    } catch (const std::exception&) {
        done = false;
    }
    selected = co_await inBackground([] { return DesktopEntry::standard().startsAtLogin(); });
    failed = !done;
    busy = false;
}

#include "moc_LoginItem.cpp"
