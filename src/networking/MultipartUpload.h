#pragma once

#include <QFile>
#include <functional>

/// The body of a multipart upload: a file with a header and a footer. The file may be deleted during the
/// upload.
class MultipartUpload {
public:
    /// Opens the file, so create it in a background thread. Throws `FileFailure`.
    MultipartUpload(const QString& source, QByteArray header, QByteArray footer,
                    std::function<void(qint64 sent, qint64 total)> progress);

    /// A path to the open file. It works as long as this object exists, even if the file has been deleted.
    QString file() const;

    const QByteArray header;
    const QByteArray footer;
    const std::function<void(qint64 sent, qint64 total)> progress;

private:
    QFile content;
};
