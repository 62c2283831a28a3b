#include "ChatDownloads.h"

#include "ChatTransfer.h"
#include "NetworkError.h"

ChatTransfer* ChatDownloads::active(const QString& key) const {
    const auto& running = downloads.value();
    const auto found = running.find(key);
    return found == running.end() ? nullptr : found->second.transfer.get();
}

void ChatDownloads::set(const QString& key, std::optional<Download> download) {
    auto changed = downloads.value();
    if (download)
        changed[key] = std::move(*download);
    else
        changed.erase(key);
    downloads = changed;
}

Task<> ChatDownloads::run(QString key, DownloadKind kind, Work work) {
    if (active(key))
        throw NetworkError::serverError(tr("Download already in progress."));
    const auto transfer = makeSharedDeletedLater<ChatTransfer>();
    set(key, Download{kind, transfer});
    const auto done = qScopeGuard([&] { set(key, {}); });
    const auto perform = [&]() -> Task<std::monostate> {
        co_await work(*transfer);
        co_return {};
    };
    try {
        co_await transfer->run(perform());
    } catch (const std::exception&) {
        if (transfer->cancelled)
            throw Interrupted();
        throw;
    }
}

void ChatDownloads::cancelAll(std::optional<DownloadKind> kind) {
    const auto running = downloads.value();
    for (const auto& [key, download] : running)
        if (!kind || download.kind == *kind)
            download.transfer->cancel();
}

#include "moc_ChatDownloads.cpp"
