#pragma once

#include "Session.h"

#include <QProperty>
#include <QUrl>

class ChatTransfer;

/// Takes files into the account's library, one after the other, whether or not a view shows them.
class FileUploads : public SessionPart {
    Q_OBJECT
public:
    struct Upload {
        QString name;
        std::shared_ptr<ChatTransfer> transfer;
        bool operator==(const Upload&) const = default;
    };

    using SessionPart::SessionPart;

    /// The one that is on its way.
    QProperty<std::optional<Upload>> current;

    /// None while others are on their way. What could not be taken is told at the end, when the others are
    /// there.
    Task<> send(QList<QUrl> files);

Q_SIGNALS:
    /// Some are there.
    void done();

private:
    Task<> sendAll(QList<QUrl> files);
    Task<bool> sendOne(QString file, std::function<void(qint64, qint64)> progress);
};
