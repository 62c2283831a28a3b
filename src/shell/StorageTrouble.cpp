#include "StorageTrouble.h"

#include "Clock.h"
#include "Defaults.h"
#include "Files.h"

#include <QFileInfo>

StorageTrouble::StorageTrouble() {
    scope.start(watch());
}

Task<> StorageTrouble::watch() {
    for (;;) {
        look();
        co_await sleepFor(5s);
    }
}

void StorageTrouble::look() {
    auto& defaults = Defaults::standard();
    const bool isBehind = defaults.isBehind();
    dismissible = !isBehind && defaults.data(Defaults::lossKey);
    const auto folder = Files::applicationSupport() + '/' + bundleIdentifier;
    if (dismissible)
        words = tr("The file with your drafts and unsent messages was damaged. Some may be missing.");
    else if (!isBehind)
        words = QString();
    else if (QFileInfo(folder).isWritable())
        words = tr("Your disk is full. What you write now will be lost when Vyn OS quits.");
    else
        words = tr("Vyn OS can’t write to its folder %1. What you write now will be lost when Vyn OS quits.")
                    .arg(folder);
}

void StorageTrouble::dismiss() {
    Defaults::standard().remove(Defaults::lossKey);
    look();
}

#include "moc_StorageTrouble.cpp"
