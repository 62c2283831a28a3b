#include "MultipartUpload.h"

#include "Files.h"

#include <QDir>
#include <QFile>
#include <QUuid>
#include <cerrno>

namespace {

void append(QFile& target, const QByteArray& bytes) {
    if (target.write(bytes) != bytes.size())
        throw FileFailure(target.fileName(), errno);
}

} // namespace

MultipartUpload::MultipartUpload(const QString& source, const QByteArray& header, const QByteArray& footer,
                                 std::function<void(qint64 sent, qint64 total)> progress)
    : file(QDir::temp().filePath("vyn-upload-" + QUuid::createUuid().toString(QUuid::WithoutBraces)))
    , progress(std::move(progress)) {
    QFile input(source);
    if (!input.open(QIODevice::ReadOnly))
        throw FileFailure(source, errno);
    QFile output(file);
    if (!output.open(QIODevice::WriteOnly | QIODevice::NewOnly, QFile::ReadOwner | QFile::WriteOwner))
        throw FileFailure(file, errno);
    try {
        append(output, header);
        while (!input.atEnd()) {
            const auto block = input.read(1 << 20);
            if (block.isEmpty())
                throw FileFailure(source, errno);
            append(output, block);
        }
        append(output, footer);
        if (!output.flush())
            throw FileFailure(file, errno);
    } catch (...) {
        output.remove();
        throw;
    }
}

MultipartUpload::~MultipartUpload() {
    QFile::remove(file);
}
