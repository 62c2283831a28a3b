#include "RecentChats.h"

#include "LocalData.h"
#include "Log.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QScopeGuard>

namespace {

const Log logger("RecentChats");

constexpr int maxInboxRows = 500;
constexpr int maxAttachmentMessages = 5000;

/// Runs the work. If it fails, logs the error and returns an empty result.
template <class Work>
auto attempt(const char* problem, Work work) -> std::invoke_result_t<Work> {
    try {
        return work();
    } catch (const std::exception& error) {
        logger.error(QLatin1String(problem) + ". Error %1", codeOf(error));
    }
    return std::invoke_result_t<Work>();
}

void removeFiles(const QString& path) {
    attempt("Could not clear recent chats", [&] { Files::remove(path); });
}

struct Disk;
Disk& disk();

/// Shared by all handles: one worker thread, and the index of the account that was used last.
struct Disk {
    Disk();
    HistoryIndex& indexIn(const QString& directory) {
        if (!index || indexed != directory)
            index = std::make_unique<HistoryIndex>(directory);
        indexed = directory;
        return *index;
    }

    QString indexed;
    std::unique_ptr<HistoryIndex> index;
    Worker worker;
};

Disk& disk() {
    static Disk disk;
    return disk;
}

Disk::Disk() {
    // Finish the last writes before static objects are destroyed.
    qAddPostRoutine([] { disk().worker.finish(); });
}

/// Holds the handle that all parts of a session share.
class SessionChats : public SessionPart {
public:
    explicit SessionChats(Session session)
        : SessionPart(session)
        , chats(std::make_shared<RecentChats>(session.account.id)) {}

    const std::shared_ptr<RecentChats> chats;
};

const LocalData ownChats([](const QString& account) { RecentChats(account).removeAll(); }, "",
                         LocalData::Kind::copy);

} // namespace

std::shared_ptr<RecentChats> RecentChats::of(const Session& session) {
    return session.isCurrent() ? session.get<SessionChats>().chats : nullptr;
}

RecentChats::RecentChats(const QString& account, const QString& root)
    : directory(root + '/' + bundleIdentifier + "/RecentChats/" + Files::hashedName(account)) {}

Worker& RecentChats::worker() {
    return disk().worker;
}

template <class Work>
auto RecentChats::readIndex(Work work) const -> Task<std::invoke_result_t<Work, HistoryIndex&>> {
    return worker().run([directory = directory, work = std::move(work)] {
        return attempt("Could not read chat history", [&] { return work(disk().indexIn(directory)); });
    });
}

template <class Work>
void RecentChats::changeIndex(const char* problem, Work work) {
    worker().post([directory = directory, problem, work = std::move(work)] {
        attempt(problem, [&] { work(disk().indexIn(directory)); });
    });
}

QString RecentChats::recordFile(const QString& name) const {
    return directory + '/' + (name.isEmpty() ? QStringLiteral("inbox") : Files::hashedName(name));
}

void RecentChats::writeRecord(const QString& file, const QByteArray& content) {
    attempt("Could not save recent chats", [&] {
        Files::makeFolder(QFileInfo(file).absolutePath());
        Files::writeCache(file, content);
    });
}

void RecentChats::saveInbox(QList<Chat> rows) {
    worker().post([file = recordFile({}), rows = std::move(rows)] {
        writeRecord(file, encodeJson(rows.mid(0, maxInboxRows)));
    });
}

Task<std::optional<Chat>> RecentChats::takeLast() const {
    return worker().run([file = directory + "/selection"] {
        const auto last = readRecord<Chat>(file);
        removeFiles(file);
        return last;
    });
}

void RecentChats::remember(const Chat& chat) {
    auto shown = chat;
    shown.lastMessagePreview.reset();
    worker().post([file = directory + "/selection", shown] { writeRecord(file, encodeJson(shown)); });
}

Task<std::optional<RecentChats::CachedHistory>> RecentChats::history(QString conversation, int limit) const {
    return readIndex([conversation, limit](HistoryIndex& index) -> std::optional<CachedHistory> {
        const auto page = index.page(conversation, limit);
        if (!page)
            return std::nullopt;
        CachedHistory cached{.receipt = page->receipt};
        cached.history.apply(*page, conversation, false);
        return cached;
    });
}

RecentChats::PendingWrite RecentChats::storeHistory(HistoryPage page, const QString& conversation) {
    const PendingWrite write;
    changeIndex("Could not index chat history",
                [write, page = std::move(page), conversation](HistoryIndex& index) {
                    if (!write.isCancelled())
                        index.save(page, conversation);
                });
    return write;
}

void RecentChats::forget(const QString& message, const QString& conversation, bool edited) {
    changeIndex("Could not remove cached message",
                [=](HistoryIndex& index) { index.invalidate(message, conversation, edited); });
}

Task<HistoryIndex::Matches> RecentChats::matches(QStringList words,
                                                 std::map<QString, HistoryIndex::Scope> conversations,
                                                 HistoryQuery::Kind kind, MessageFilters filters) const {
    const auto cancelled = std::make_shared<std::atomic<bool>>(false);
    const auto ended = qScopeGuard([cancelled] { *cancelled = true; });
    co_return co_await worker().run([=, directory = directory] {
        return attempt("Could not search history", [&] {
            return disk().indexIn(directory).matches(words, conversations, kind, filters, *cancelled);
        });
    });
}

void RecentChats::remove(const QString& conversation) {
    worker().post([folder = media() + '/' + Files::hashedName(conversation)] { removeFiles(folder); });
    changeIndex("Could not clear chat history",
                [conversation](HistoryIndex& index) { index.remove(conversation); });
}

void RecentChats::removeAll() {
    worker().post([directory = directory] {
        disk().index.reset();
        removeFiles(directory);
    });
    worker().finish();
}

QString RecentChats::mediaFile(const QString& conversation, const QString& key,
                               const QString& extension) const {
    return media() + '/' + Files::hashedName(conversation) + '/' + Files::hashedName(key) + '.' + extension;
}

Task<std::vector<SharedMessage>> RecentChats::attachmentHistory(QString folder) const {
    return readIndex([folder](HistoryIndex& index) -> std::vector<SharedMessage> {
        const auto conversation = index.conversation(folder);
        const auto page = conversation ? index.page(*conversation, maxAttachmentMessages) : std::nullopt;
        return page ? page->messages : std::vector<SharedMessage>();
    });
}
