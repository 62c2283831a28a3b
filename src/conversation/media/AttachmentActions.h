#pragma once

#include "ChatPart.h"
#include "DownloadKind.h"
#include "MessagePart.h"
#include "Observed.h"

#include <QSet>
#include <QUrl>

class ChatTransfer;

/// What a person does with the attachments of a chat's messages. It goes on when the message is out of sight.
class AttachmentActions : public ChatPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the chat.")
    /// The file that shall be looked at, until a window shows it; empty for none.
    OBSERVED(QString, previewed)

public:
    using ChatPart::ChatPart;

    /// Hands over its file once that is there.
    void open(const MessagePart& part, std::function<void(const QString& file)> show);
    void preview(const MessagePart& part);
    void copy(const MessagePart& part);
    /// Shows it in its folder. What was not saved yet is saved among the downloads.
    void reveal(const MessagePart& part);
    /// Asks where to, first.
    void save(const MessagePart& part);

private:
    struct Action {
        MessagePart part;
        DownloadKind kind = DownloadKind::files;
        std::function<Task<>(ChatTransfer&)> work;
        /// What a new attempt does; without it the same.
        std::function<void()> again;
        QString title;
    };

    bool isBusy(const MessagePart& part) const;
    void start(Action action);
    Task<> run(Action action);
    Task<> saveAs(MessagePart part);
    Task<QList<QUrl>> choosePlace(MessagePart part);

    /// The person may be elsewhere by then.
    void tell(const std::exception& error, const Action& action);

    /// The media keys of those for which the person is being asked where to save them.
    QSet<QString> asking;
};
