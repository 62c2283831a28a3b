#pragma once

#include <QFile>
#include <functional>

/// The body of an upload: a file and what stands around it. The file may be deleted meanwhile.
class MultipartUpload {
public:
    /// Opens the source, so make it away from the main thread. Throws `FileFailure`.
    MultipartUpload(const QString& source, QByteArray header, QByteArray footer,
                    std::function<void(qint64 sent, qint64 total)> progress);

    /// Where it can be opened while this exists.
    QString file() const;

    const QByteArray header;
    const QByteArray footer;
    const std::function<void(qint64 sent, qint64 total)> progress;

private:
    QFile content;
};
