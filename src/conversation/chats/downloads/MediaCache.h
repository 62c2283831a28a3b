#pragma once

#include "ChatPart.h"
#include "DownloadKind.h"
#include "Http.h"
#include "SharedPromise.h"

#include <QSet>

class ChatTransfer;
class RecentChats;
struct MessagePart;

/// The attachments of a chat on this computer. Each is downloaded when it is first needed, and kept across
/// restarts. Throws `NetworkError` if an attachment isn't available, and `Interrupted` if its download was
/// stopped.
class MediaCache : public ChatPart {
    Q_OBJECT
public:
    /// How long to wait after a failed download before trying again, unless the person asks for it.
    static constexpr std::chrono::seconds timeout{30};

    explicit MediaCache(Conversation& conversation);
    ~MediaCache() override;
    void end() override;

    /// Where the attachment can be read from: a web address, or the downloaded file if it has expired on the
    /// service. Returns nothing if it isn't available any more.
    std::optional<QUrl> source(const MessagePart& part) const;
    /// The path of a downloaded photo, video or voice message; empty if the session has ended.
    QString destination(const MessagePart& part) const;

    /// Returns the file of a photo, video or voice message to be shown or played. With a transfer, the person
    /// can watch and cancel the download: see `ChatDownloads`.
    Task<QString> localFile(MessagePart part, ChatTransfer* transfer = nullptr);
    /// Returns the service's thumbnail of a photo or video. Throws if there is none.
    Task<QString> thumbnail(MessagePart part);
    /// Returns any attachment as a file with a proper name, for the person and other programs. This works
    /// even for files that can't be shown here.
    Task<QString> exportFile(MessagePart part, ChatTransfer* transfer = nullptr);
    /// Like `exportFile`, but the file may have any name.
    Task<QString> wholeFile(MessagePart part, ChatTransfer* transfer = nullptr);

    /// Keeps a sent file as the download of its attachment, if the file system supports hard links.
    void keepSent(const MessagePart& part, const QString& file) const;

    /// Where the person has saved the attachment; empty if that file no longer exists.
    QString savedFile(const MessagePart& part) const;
    void recordSave(const MessagePart& part, const QString& file);

    /// Stops downloads of an account before their files are deleted. `folders` are the names of the chats'
    /// media folders; without them, all chats are affected. Without `kind`, all kinds are.
    static void stopDownloads(const RecentChats& account, const std::optional<QSet<QString>>& folders,
                              std::optional<DownloadKind> kind);
    /// Incremented when the downloads of a kind are stopped. If the number has changed, discard what was made
    /// from a download.
    int revision(DownloadKind kind) const { return revisions[size_t(kind)]; }

Q_SIGNALS:
    void stopped(DownloadKind kind);
    /// All media of the chat have to be removed from memory.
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
    Task<> exportAfterOthers(Download download);
    Task<> copy(QString from, QString to, int known);
    void moveIntoPlace(const QString& from, const QString& to) const;
    /// Throws `Interrupted` if the session has ended, or if this kind of download has been stopped since
    /// `known`.
    void checkWanted(DownloadKind kind, int known) const;
    void stop(std::optional<DownloadKind> kind);
    void clear();

    HttpSession http;
    std::array<int, downloadKinds.size()> revisions{};
    std::map<QString, SharedTask<QString>> downloads;
    std::vector<SharedTask<QString>> exports;
    /// Files that the person has saved, by media key.
    std::map<QString, QString> saves;
};

/// The suggested name for saving an attachment. If it has no name of its own, as most photos, the name
/// contains the date of the message.
QString saveName(const MessagePart& part);
