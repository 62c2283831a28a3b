#pragma once

#include "Answer.h"
#include "ChatPart.h"
#include "DownloadKind.h"
#include "Http.h"

#include <QSet>

class ChatTransfer;
class RecentChats;
struct MessagePart;

/// The files of a chat's attachments on this computer: each is fetched once, when it is first wanted, and
/// found again after a restart. What can't be had throws `NetworkError`; downloads that were stopped,
/// `Interrupted`.
class MediaCache : public ChatPart {
    Q_OBJECT
public:
    /// What could not be had is not asked for again sooner than after this time, unless somebody wants it.
    static constexpr std::chrono::seconds patience{30};

    explicit MediaCache(Conversation& room);
    ~MediaCache() override;
    void end() override;

    /// Where the attachment can be read from: the web, or this computer once it has expired there. None when
    /// it can't be had any more.
    std::optional<QUrl> source(const MessagePart& part) const;
    /// Where a photo, video or voice message lies once it has been fetched. Empty when the session is over.
    QString destination(const MessagePart& part) const;

    /// A photo, video or voice message, for showing and playing it. With a transfer the person can watch and
    /// cancel it: see `ChatDownloads`.
    Task<QString> localFile(MessagePart part, ChatTransfer* transfer = nullptr);
    /// The small picture that the service has of a photo or video; throws when it has none.
    Task<QString> thumbnail(MessagePart part);
    /// Any attachment as a file with a proper name, for the person and for other programs. They may open what
    /// can't be shown here.
    Task<QString> exportFile(MessagePart part, ChatTransfer* transfer = nullptr);
    /// The same under any name.
    Task<QString> wholeFile(MessagePart part, ChatTransfer* transfer = nullptr);

    /// A file that was sent from here needn't be fetched, where the disk can have it under two names.
    void keepSent(const MessagePart& part, const QString& file) const;

    /// Where the person has saved the attachment; empty when that file is gone.
    QString savedFile(const MessagePart& part) const;
    void recordSave(const MessagePart& part, const QString& file);

    /// Stops the downloads of an account, before its files are deleted: of one kind or all, in some chats, by
    /// the names of their media folders, or all.
    static void stopDownloads(const RecentChats& account, const std::optional<QSet<QString>>& folders,
                              std::optional<DownloadKind> kind);
    /// Another number: downloads of this kind were stopped in the meantime, and what was made of one must not
    /// be kept.
    int revision(DownloadKind kind) const { return revisions[size_t(kind)]; }

Q_SIGNALS:
    void stopped(DownloadKind kind);
    /// Nothing of the chat's media may stay in memory.
    void cleared();

private:
    enum class Content { picture, video, sound, any };
    struct Download {
        QUrl source;
        QString file;
        Content content;
        std::function<void(qint64, qint64)> progress;
    };

    QString place(const MessagePart& part, const QString& extension) const;
    QString exportPlace(const MessagePart& part) const;
    Task<QString> fetch(QUrl source, QString file, Content content, ChatTransfer* transfer);
    Task<QString> share(Download download);
    Task<QString> load(Download download);
    Task<QString> shownFile(MessagePart part, ChatTransfer* transfer);
    Task<QString> exportAsItIs(MessagePart part, ChatTransfer* transfer);
    Task<> exportAlone(Download download);
    Task<> copy(QString from, QString to, int known);
    void settle(const QString& from, const QString& to) const;
    /// The session is over, or downloads of the kind were stopped since.
    void checkWanted(DownloadKind kind, int known) const;
    void stop(std::optional<DownloadKind> kind);
    void clear();

    HttpSession http;
    std::array<int, downloadKinds.size()> revisions{};
    std::map<QString, SharedTask<QString>> downloads;
    std::vector<SharedTask<QString>> exports;
    /// What the person has saved, by media key.
    std::map<QString, QString> saves;
};

/// The name that an attachment is offered under when it is saved.
QString saveName(const MessagePart& part);
