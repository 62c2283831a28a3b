#pragma once

#include "Chat.h"
#include "Files.h"
#include "History.h"
#include "HistoryIndex.h"
#include "Session.h"
#include "Worker.h"

/// The chats of one account on the disk: what the program shows before the service has answered, and searches
/// without it. Everything in it can be fetched again. The disk is touched on one worker thread, in the order
/// of the calls.
class RecentChats {
public:
    struct CachedHistory {
        History history;
        std::optional<Delivery> receipt;
    };
    /// A write that has not begun can still be cancelled.
    class PendingWrite {
    public:
        void cancel() const { *cancelled = true; }
        bool isCancelled() const { return *cancelled; }

    private:
        std::shared_ptr<std::atomic<bool>> cancelled = std::make_shared<std::atomic<bool>>(false);
    };

    /// The account's, while the session is the program's.
    static std::shared_ptr<RecentChats> of(const Session& session);
    explicit RecentChats(const QString& account, const QString& root = Files::caches());

    /// Small records of others, under a name; without one, the rows of the inbox. A damaged one reads as
    /// none.
    template <class T>
    Task<std::optional<T>> read(QString name = {}) const {
        return worker().run([file = recordFile(name)] { return readRecord<T>(file); });
    }
    template <class T>
    void save(T value, const QString& name = {}) {
        worker().post(
            [file = recordFile(name), value = std::move(value)] { writeRecord(file, encodeJson(value)); });
    }

    /// As many of its rows as a start shows.
    void saveInbox(QList<Chat> rows);

    /// The chat that stood open when the program last ended. It is taken, so that one that makes the program
    /// crash is not opened by itself again.
    Task<std::optional<Chat>> takeLast() const;
    void remember(const Chat& chat);

    Task<std::optional<CachedHistory>> history(QString room, int limit) const;
    PendingWrite storeHistory(HistoryPage page, const QString& room);
    /// Drops a message that changed; an edited one with everything older, so that it is fetched again.
    void forget(const QString& message, const QString& room, bool edited);
    /// The messages that contain all words, by chat. Cancelling the task ends the search.
    Task<HistoryIndex::Matches> matches(QStringList words, std::map<QString, HistoryIndex::Scope> rooms,
                                        HistoryQuery::Kind kind, MessageFilters filters) const;

    /// One chat's messages and media.
    void remove(const QString& room);
    /// Everything of the account; waits until it is gone.
    void removeAll();

    QString media() const { return directory + "/Media"; }
    QString mediaFile(const QString& room, const QString& key, const QString& extension) const;
    /// The messages of the chat whose media folder has this name.
    Task<std::vector<SharedMessage>> attachmentHistory(QString folder) const;

    const QString directory;
    /// For further files in it. All accounts share it, so that what is written through one handle is seen
    /// through another.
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
