#include "FullDisk.h"

#include "Clock.h"
#include "Defaults.h"

FullDisk::FullDisk() {
    scope.start(watch());
}

Task<> FullDisk::watch() {
    for (;;) {
        lasts = Defaults::standard().isBehind();
        co_await sleepFor(5s);
    }
}

#include "moc_FullDisk.cpp"
