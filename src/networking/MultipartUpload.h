#pragma once

#include <QByteArray>
#include <QString>
#include <functional>

/// The body of an upload, written to a temporary file that goes when this goes.
class MultipartUpload {
public:
    /// Copies the source, so make it away from the main thread. Throws `FileFailure`.
    MultipartUpload(const QString& source, const QByteArray& header, const QByteArray& footer,
                    std::function<void(qint64 sent, qint64 total)> progress);
    ~MultipartUpload();
    MultipartUpload(const MultipartUpload&) = delete;
    MultipartUpload& operator=(const MultipartUpload&) = delete;

    const QString file;
    const std::function<void(qint64 sent, qint64 total)> progress;
};
