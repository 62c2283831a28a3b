#pragma once

#include "Request.h"

class QIODevice;

namespace service {

/// Reads the body of one request as it arrives, into memory or a file. Throws a `Refusal` for one that is
/// malformed or too large.
class BodyReader {
public:
    BodyReader() = default;
    /// Without a file the body is kept in memory.
    BodyReader(const Headers& headers, std::shared_ptr<QTemporaryFile> file);

    /// Takes what there is; true when the body is whole.
    bool read(QIODevice& source);
    /// Of a body in chunks, whose size is unknown, any part counts as half.
    bool isHalfRead() const { return received * 2 >= expected; }

    QByteArray memory;

private:
    enum class State { size, content, contentEnd, trailer, done };

    bool readLine(QIODevice& source, QByteArray& line);
    bool readContent(QIODevice& source);

    std::shared_ptr<QTemporaryFile> file;
    State state = State::done;
    bool chunked = false;
    /// Up to the end of the present chunk, or of the whole body.
    qint64 expected = 0;
    qint64 received = 0;
};

} // namespace service
