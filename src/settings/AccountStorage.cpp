#include "AccountStorage.h"

#include "Inbox.h"
#include "RecentChats.h"
#include "Translated.h"

#include <QScopeGuard>

void AccountStorage::refresh() {
    if (clearing)
        return;
    error = QString();
    measuring.reset();
    measuring = scope.start(measure());
}

void AccountStorage::clear(DownloadScope chosen) {
    if (clearing)
        return;
    clearing = true;
    error = QString();
    measuring.reset();
    scope.start(clearAndMeasure(std::move(chosen)));
}

Task<> AccountStorage::measure() {
    const auto recent = RecentChats::of(session);
    if (!recent) {
        error = translated("Storage is unavailable.");
        co_return;
    }
    try {
        report = co_await storageReport(recent, session.get<Inbox>().chats.value());
    } catch (const std::exception&) {
        report = std::nullopt;
        error = translated("Couldn’t measure storage.");
    }
}

Task<> AccountStorage::clearAndMeasure(DownloadScope chosen) {
    const auto done = qScopeGuard([this] { clearing = false; });
    if (const auto recent = RecentChats::of(session)) {
        try {
            co_await clearDownloads(recent, std::move(chosen));
        } catch (const std::exception&) {
            error = translated("Couldn’t clear all cached files.");
        }
    }
    co_await measure();
}
