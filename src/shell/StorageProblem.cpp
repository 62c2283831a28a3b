#include "StorageProblem.h"

#include "Clock.h"
#include "Files.h"
#include "KeyValueStore.h"

#include <QFileInfo>

StorageProblem::StorageProblem() {
    scope.start(watch());
}

Task<> StorageProblem::watch() {
    for (;;) {
        checkStorage();
        co_await sleepFor(5s);
    }
}

void StorageProblem::checkStorage() {
    auto& defaults = KeyValueStore::standard();
    const bool isUnsaved = defaults.hasUnsavedChanges();
    dismissible = !isUnsaved && defaults.data(KeyValueStore::lossKey);
    const auto folder = Files::applicationSupport() + '/' + bundleIdentifier;
    if (dismissible)
        words = tr("The file with your drafts and unsent messages was damaged. Some may be missing.");
    else if (!isUnsaved)
        words = QString();
    else if (QFileInfo(folder).isWritable())
        words = tr("Your disk is full. What you write now will be lost when Vyn OS quits.");
    else
        words = tr("Vyn OS can’t write to its folder %1. What you write now will be lost when Vyn OS quits.")
                    .arg(folder);
}

void StorageProblem::dismiss() {
    KeyValueStore::standard().remove(KeyValueStore::lossKey);
    checkStorage();
}

#include "moc_StorageProblem.cpp"
