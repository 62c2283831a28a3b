#pragma once

#include <QFile>
#include <functional>

/// The body of an upload. It lies in a temporary file without a name, which is gone when the program is,
/// however that ends.
class MultipartUpload {
public:
    /// Copies the source, so make it away from the main thread. Throws `FileFailure`.
    MultipartUpload(const QString& source, const QByteArray& header, const QByteArray& footer,
                    std::function<void(qint64 sent, qint64 total)> progress);

    /// Where it can be opened while this exists.
    QString file() const;
    const std::function<void(qint64 sent, qint64 total)> progress;

private:
    QFile content;
};
