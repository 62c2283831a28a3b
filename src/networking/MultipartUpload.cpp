#include "MultipartUpload.h"

#include "Files.h"

#include <cerrno>

MultipartUpload::MultipartUpload(const QString& source, QByteArray header, QByteArray footer,
                                 std::function<void(qint64 sent, qint64 total)> progress)
    : header(std::move(header))
    , footer(std::move(footer))
    , progress(std::move(progress))
    , content(source) {
    if (!content.open(QIODevice::ReadOnly))
        throw FileFailure(source, errno);
}

QString MultipartUpload::file() const {
    return QStringLiteral("/proc/self/fd/%1").arg(content.handle());
}
