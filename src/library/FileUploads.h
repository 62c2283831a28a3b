#pragma once

#include "Session.h"

#include <QProperty>
#include <QUrl>

class ChatTransfer;

/// Uploads files to the account's library, one after the other. Continues after the window has closed.
class FileUploads : public SessionPart {
    Q_OBJECT
public:
    struct Upload {
        QString name;
        std::shared_ptr<ChatTransfer> transfer;
        bool operator==(const Upload&) const = default;
    };

    using SessionPart::SessionPart;

    /// The running upload.
    QProperty<std::optional<Upload>> current;

    /// Does nothing while other files are being uploaded. If some files can't be uploaded, throws an error
    /// that names them after the others are finished.
    Task<> send(QList<QUrl> files);

Q_SIGNALS:
    /// Emitted when the uploads have ended, successful or not.
    void done();

private:
    Task<> sendAll(QList<QUrl> files);
    Task<bool> sendOne(QString file, std::function<void(qint64, qint64)> progress);
};
