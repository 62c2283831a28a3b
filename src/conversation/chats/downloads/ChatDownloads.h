#pragma once

#include "ChatPart.h"
#include "DownloadKind.h"

class ChatTransfer;

/// The downloads of a chat that the person can watch and cancel: of one attachment one at a time. Each goes
/// by its media key.
class ChatDownloads : public ChatPart {
    Q_OBJECT
public:
    using ChatPart::ChatPart;

    /// Null when it isn't being downloaded. Bindings follow it.
    ChatTransfer* active(const QString& key) const;

    using Work = std::function<Task<>(ChatTransfer& transfer)>;
    /// Does what takes a download. What fails after it was cancelled counts as cancelled.
    Task<> run(QString key, DownloadKind kind, Work work);
    /// Those of one kind, or all.
    void cancelAll(std::optional<DownloadKind> kind = {});

private:
    struct Download {
        DownloadKind kind;
        std::shared_ptr<ChatTransfer> transfer;
        bool operator==(const Download&) const = default;
    };
    void set(const QString& key, std::optional<Download> download);

    QProperty<std::map<QString, Download>> downloads;
};
