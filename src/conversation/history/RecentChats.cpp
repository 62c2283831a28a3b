#include "RecentChats.h"

#include "Log.h"

#include <QFileInfo>

namespace {

const Log logger("RecentChats");

/// Does it, or logs that it could not be done.
template <class Work>
void attempt(const char* problem, Work work) {
    try {
        work();
    } catch (const std::exception& error) {
        logger.error(QLatin1String(problem) + ". Error %1", codeOf(error));
    }
}

void removeFiles(const QString& path) {
    attempt("Could not clear recent chats", [&] { Files::remove(path); });
}

QString historyFile(const QString& directory, const QString& room) {
    return directory + "/history-" + Files::hashedName(room);
}

} // namespace

RecentChats::RecentChats(const QString& account, const QString& root)
    : directory(root + '/' + bundleIdentifier + "/RecentChats/" + Files::hashedName(account)) {}

Worker& RecentChats::worker() {
    static Worker worker;
    return worker;
}

QString RecentChats::recordFile(const QString& name) const {
    return directory + '/' + (name.isEmpty() ? QStringLiteral("inbox") : Files::hashedName(name));
}

void RecentChats::writeRecord(const QString& file, const QByteArray& content) {
    attempt("Could not save recent chats", [&] {
        Files::makeFolder(QFileInfo(file).absolutePath());
        Files::write(file, content);
    });
}

Task<std::optional<Chat>> RecentChats::lastChat() const {
    return worker().run([file = directory + "/selection"] { return readRecord<Chat>(file); });
}

void RecentChats::remember(const Chat* chat) {
    const auto file = directory + "/selection";
    if (!chat || !chat->visible()) {
        worker().post([file] { removeFiles(file); });
        return;
    }
    auto shown = *chat;
    shown.lastMessagePreview.reset();
    worker().post([file, shown] { writeRecord(file, encodeJson(shown)); });
}

void RecentChats::forgetLast(const QString& room) {
    worker().post([file = directory + "/selection", room] {
        const auto last = readRecord<Chat>(file);
        if (last && last->conversationId == room)
            removeFiles(file);
    });
}

Task<std::optional<RecentChats::CachedHistory>> RecentChats::history(QString room, int limit) const {
    return worker().run([directory = directory, room, limit]() -> std::optional<CachedHistory> {
        auto page = readRecord<HistoryPage>(historyFile(directory, room));
        if (!page)
            return std::nullopt;
        if (page->messages.size() > size_t(limit)) {
            page->messages.erase(page->messages.begin(), page->messages.end() - limit);
            page->hasMore = true;
            page->cursor = QString::number(page->messages.front()->sequenceId);
        }
        CachedHistory cached{.receipt = page->receipt};
        cached.history.apply(*page, room, false);
        return cached;
    });
}

RecentChats::PendingWrite RecentChats::storeHistory(HistoryPage page, const QString& room) {
    const PendingWrite write;
    worker().post([write, directory = directory, page = std::move(page), room] {
        if (!write.isCancelled())
            writeRecord(historyFile(directory, room), encodeJson(page));
    });
    return write;
}

void RecentChats::forget(const QString&, const QString& room, bool) {
    worker().post([file = historyFile(directory, room)] { removeFiles(file); });
}

void RecentChats::remove(const QString& room) {
    worker().post([directory = directory, room] {
        removeFiles(directory + "/Media/" + Files::hashedName(room));
        removeFiles(historyFile(directory, room));
    });
}

void RecentChats::removeAll() {
    worker().post([directory = directory] { removeFiles(directory); });
    worker().finish();
}

QString RecentChats::mediaFile(const QString& room, const QString& key, const QString& extension) const {
    return media() + '/' + Files::hashedName(room) + '/' + Files::hashedName(key) + '.' + extension;
}
