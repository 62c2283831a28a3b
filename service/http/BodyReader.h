#pragma once

#include "Request.h"

class QIODevice;

namespace service {

/// Reads the body of a request as it arrives, into memory or a file. Throws a `Refusal` if the body is
/// malformed or too large.
class BodyReader {
public:
    BodyReader() = default;
    /// Without a file, the body is kept in memory.
    BodyReader(const Headers& headers, std::shared_ptr<QTemporaryFile> file);

    /// Reads the available data. Returns whether the body is complete.
    bool read(QIODevice& source);
    /// Whether at least half of the body has arrived. A chunked body has no known size, so only its chunks so
    /// far count.
    bool isHalfRead() const { return state == State::done || (received > 0 && received * 2 >= expected); }

    QByteArray memory;

private:
    enum class State { size, content, contentEnd, trailer, done };

    bool readLine(QIODevice& source, QByteArray& line);
    bool readContent(QIODevice& source);

    std::shared_ptr<QTemporaryFile> file;
    State state = State::done;
    bool chunked = false;
    /// The size of the whole body, or of a chunked one up to the end of the current chunk.
    qint64 expected = 0;
    qint64 received = 0;
};

} // namespace service
