#include "BodyReader.h"

#include <QTemporaryFile>

namespace service {

namespace {

constexpr qint64 memoryLimit = 32 << 20;
constexpr qint64 fileLimit = 8LL << 30;
constexpr qint64 lineLimit = 4096;

qint64 parseSize(const QByteArray& text, int base) {
    bool valid = false;
    const auto size = text.toLongLong(&valid, base);
    if (!valid || size < 0)
        throw Refusal{400, "The size of the body is malformed."};
    return size;
}

} // namespace

BodyReader::BodyReader(const Headers& headers, std::shared_ptr<QTemporaryFile> file)
    : file(std::move(file)) {
    const auto length = headers.find("content-length");
    const auto encoding = headers.find("transfer-encoding");
    if (encoding != headers.end()) {
        if (encoding->second.toLower() != "chunked" || length != headers.end())
            throw Refusal{400, "The end of the body is unclear."};
        chunked = true;
        state = State::size;
    } else if (length != headers.end()) {
        expected = parseSize(length->second, 10);
        state = State::content;
    }
    if (expected > (this->file ? fileLimit : memoryLimit))
        throw Refusal{413, "The body is too large."};
}

bool BodyReader::read(QIODevice& source) {
    QByteArray line;
    while (state != State::done) {
        if (state == State::content) {
            if (!readContent(source))
                return false;
            state = chunked ? State::contentEnd : State::done;
            continue;
        }
        if (!readLine(source, line))
            return false;
        if (state == State::contentEnd) {
            state = State::size;
        } else if (state == State::trailer) {
            if (line.isEmpty())
                state = State::done;
        } else {
            const auto size = parseSize(line.split(';').front().trimmed(), 16);
            if (size > (file ? fileLimit : memoryLimit) - received)
                throw Refusal{413, "The body is too large."};
            expected += size;
            state = size > 0 ? State::content : State::trailer;
        }
    }
    if (file)
        file->seek(0);
    return true;
}

bool BodyReader::readLine(QIODevice& source, QByteArray& line) {
    if (!source.canReadLine()) {
        if (source.bytesAvailable() > lineLimit)
            throw Refusal{400, "The body is malformed."};
        return false;
    }
    line = source.readLine().trimmed();
    return true;
}

bool BodyReader::readContent(QIODevice& source) {
    while (received < expected) {
        const auto piece = source.read(std::min(expected - received, source.bytesAvailable()));
        if (piece.isEmpty())
            return false;
        received += piece.size();
        if (!file)
            memory += piece;
        else if (file->write(piece) != piece.size())
            throw Refusal{507, file->errorString()};
    }
    return true;
}

} // namespace service
