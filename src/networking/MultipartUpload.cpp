#include "MultipartUpload.h"

#include "Files.h"

#include <QDir>
#include <cerrno>
#include <cstdlib>
#include <fcntl.h>
#include <unistd.h>

namespace {

int openUnnamedFile(const QString& folder) {
    const auto path = QFile::encodeName(folder);
    const int file = ::open(path.constData(), O_TMPFILE | O_RDWR | O_CLOEXEC, 0600);
    if (file >= 0)
        return file;
    // Not every file system knows files without a name.
    auto name = path + "/vyn-upload-XXXXXX";
    const int named = ::mkostemp(name.data(), O_CLOEXEC);
    if (named >= 0)
        ::unlink(name.constData());
    return named;
}

} // namespace

MultipartUpload::MultipartUpload(const QString& source, const QByteArray& header, const QByteArray& footer,
                                 std::function<void(qint64 sent, qint64 total)> progress)
    : progress(std::move(progress)) {
    QFile input(source);
    if (!input.open(QIODevice::ReadOnly))
        throw FileFailure(source, errno);
    const int unnamed = openUnnamedFile(QDir::tempPath());
    if (unnamed < 0 || !content.open(unnamed, QIODevice::ReadWrite, QFile::AutoCloseHandle))
        throw FileFailure(QDir::tempPath(), errno);
    const auto append = [&](const QByteArray& bytes) {
        if (content.write(bytes) != bytes.size())
            throw FileFailure(QDir::tempPath(), errno);
    };
    append(header);
    while (!input.atEnd()) {
        const auto block = input.read(1 << 20);
        if (block.isEmpty())
            throw FileFailure(source, errno);
        append(block);
    }
    append(footer);
    if (!content.flush())
        throw FileFailure(QDir::tempPath(), errno);
}

QString MultipartUpload::file() const {
    return QStringLiteral("/proc/self/fd/%1").arg(content.handle());
}
