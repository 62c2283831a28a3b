#pragma once

#include "Chat.h"
#include "Files.h"
#include "History.h"
#include "HistoryIndex.h"
#include "Session.h"
#include "Worker.h"

/// The chats of an account on the disk. They are shown until the service responds, and can be searched
/// without it. Everything here can be loaded again. The disk is accessed from one worker thread, in the order
/// of the calls.
class RecentChats {
public:
    struct CachedHistory {
        History history;
        std::optional<Delivery> receipt;
    };
    /// A scheduled write, which can be cancelled until it begins.
    class PendingWrite {
    public:
        void cancel() const { *cancelled = true; }
        bool isCancelled() const { return *cancelled; }

    private:
        std::shared_ptr<std::atomic<bool>> cancelled = std::make_shared<std::atomic<bool>>(false);
    };

    /// The handle for the session's account; null if the session is no longer current.
    static std::shared_ptr<RecentChats> of(const Session& session);
    explicit RecentChats(const QString& account, const QString& root = Files::caches());

    /// Small records of other parts, by name. Without a name, it is the inbox. Returns nothing if the record
    /// is damaged.
    template <class T>
    Task<std::optional<T>> read(QString name = {}) const {
        return worker().run([file = recordFile(name)] { return readRecord<T>(file); });
    }
    template <class T>
    void save(T value, const QString& name = {}) {
        worker().post(
            [file = recordFile(name), value = std::move(value)] { writeRecord(file, encodeJson(value)); });
    }

    /// Only saves as many rows as a start shows.
    void saveInbox(QList<Chat> rows);

    /// Returns the chat that was open when the program ended last, and deletes that record. If the chat
    /// crashes the program, it isn't opened again automatically.
    Task<std::optional<Chat>> takeLast() const;
    void remember(const Chat& chat);

    Task<std::optional<CachedHistory>> history(QString conversation, int limit) const;
    PendingWrite storeHistory(HistoryPage page, const QString& conversation);
    /// Removes a message that was deleted. If it was edited instead, also removes all older ones, so that
    /// they are loaded again together with it.
    void forget(const QString& message, const QString& conversation, bool edited);
    /// The messages that contain all words, by chat. Cancelling the task stops the search.
    Task<HistoryIndex::Matches> matches(QStringList words,
                                        std::map<QString, HistoryIndex::Scope> conversations,
                                        HistoryQuery::Kind kind, MessageFilters filters) const;

    /// Deletes the messages and media of a chat.
    void remove(const QString& conversation);
    /// Deletes everything of the account, and waits until that is done.
    void removeAll();

    QString media() const { return directory + "/Media"; }
    QString mediaFile(const QString& conversation, const QString& key, const QString& extension) const;
    /// The messages of the chat whose media folder has this name.
    Task<std::vector<SharedMessage>> attachmentHistory(QString folder) const;

    const QString directory;
    /// For other files in `directory`. All accounts share this thread, so that a change through one handle is
    /// visible to the others.
    static Worker& worker();

private:
    template <class Work>
    auto readIndex(Work work) const -> Task<std::invoke_result_t<Work, HistoryIndex&>>;
    template <class Work>
    void changeIndex(const char* problem, Work work);

    QString recordFile(const QString& name) const;
    template <class T>
    static std::optional<T> readRecord(const QString& file);
    static void writeRecord(const QString& file, const QByteArray& content);
};

template <class T>
std::optional<T> RecentChats::readRecord(const QString& file) {
    try {
        const auto content = Files::read(file);
        return content ? std::optional(decodeJson<T>(*content)) : std::nullopt;
    } catch (const Failure&) {
        return std::nullopt;
    }
}
