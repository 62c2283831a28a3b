#pragma once

#include "Attachment.h"
#include "Conversation.h"
#include "Observed.h"
#include "RowModel.h"

/// What stands around the field in which a message is written.
class MessageComposerModel : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    struct File {
        QUuid file;
        QString name;
        bool image;
        bool operator==(const File&) const = default;
        BOOST_DESCRIBE_CLASS(File, (), (file, name, image), (), ())
    };
    using Files = RowModel<File, &File::file>;

    OBSERVED(Conversation*, room)
    DERIVED(QString, recipient)
    /// There is something to send.
    DERIVED(bool, canSend)
    /// Files are still being brought into the draft.
    DERIVED(bool, importing)
    /// The message that the draft replies to; empty for none.
    DERIVED(QString, quoted)
    /// Why the draft could not be sent, or a file not be added; empty for no reason.
    DERIVED(QString, error)
    ROWS(Files, files)

    MessageComposerModel();

    Q_INVOKABLE void removeQuote();
    Q_INVOKABLE void dismissError();
    Q_INVOKABLE void attach(const QList<QUrl>& files);
    Q_INVOKABLE void removeFile(const QUuid& file);

private:
    ObservedValue<std::vector<Attachment>> attachments;
    QPropertyNotifier change;
};
