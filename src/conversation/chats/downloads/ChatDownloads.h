#pragma once

#include "ChatPart.h"
#include "DownloadKind.h"

class ChatTransfer;

/// The downloads of a chat that the person can watch and cancel, by media key. Each attachment has at most
/// one.
class ChatDownloads : public ChatPart {
    Q_OBJECT
public:
    using ChatPart::ChatPart;

    /// Returns null if it isn't being downloaded. Bindings are updated.
    ChatTransfer* active(const QString& key) const;

    using Work = std::function<Task<>(ChatTransfer& transfer)>;
    /// Runs a download. Errors after a cancellation are reported as `Interrupted`.
    Task<> run(QString key, DownloadKind kind, Work work);
    /// Cancels the downloads of one kind, or all.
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
