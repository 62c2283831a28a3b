#pragma once

#include "ChatPart.h"
#include "DownloadKind.h"
#include "MessagePart.h"
#include "Observed.h"

#include <QSet>
#include <QUrl>

class ChatTransfer;

/// The actions for attachments of a chat's messages. They continue when the message is scrolled out of view.
class AttachmentActions : public ChatPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Created by the chat.")
    /// The path of a file to preview, until a window shows it; otherwise empty.
    OBSERVED(QString, previewed)

public:
    using ChatPart::ChatPart;

    /// Downloads the file if necessary, and calls `show` with its path.
    void open(const MessagePart& part, std::function<void(const QString& file)> show);
    void preview(const MessagePart& part);
    void copy(const MessagePart& part);
    /// Shows the file in its folder. If it hasn't been saved yet, it is saved to the downloads folder first.
    void reveal(const MessagePart& part);
    /// Asks the person where to save the file.
    void save(const MessagePart& part);

private:
    struct Action {
        MessagePart part;
        DownloadKind kind = DownloadKind::files;
        std::function<Task<>(ChatTransfer&)> work;
        /// What happens when the person tries again. By default, the whole action is repeated.
        std::function<void()> again;
        QString title;
    };

    bool isBusy(const MessagePart& part) const;
    void start(Action action);
    Task<> run(Action action);
    Task<> saveAs(MessagePart part);
    Task<QList<QUrl>> choosePlace(MessagePart part);

    /// Shows the error in the window that is in use, because the person may have left the chat.
    void reportFailure(const std::exception& error, const Action& action);

    /// The media keys of attachments for which a dialog asks where to save them.
    QSet<QString> asking;
};
