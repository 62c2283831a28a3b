#include "Pipe.h"

#include <cerrno>
#include <fcntl.h>
#include <stdexcept>
#include <unistd.h>

Pipe::Pipe() {
    if (pipe2(ends, O_CLOEXEC) != 0)
        throw std::runtime_error("There are too many open files.");
}

Pipe::~Pipe() {
    stopReading();
    close(ends[1]);
}

bool Pipe::write(const QByteArray& bytes) const {
    for (qsizetype written = 0; written < bytes.size();) {
        const auto count = ::write(ends[1], bytes.constData() + written, size_t(bytes.size() - written));
        if (count < 0 && errno != EINTR)
            return false;
        written += std::max<ssize_t>(count, 0);
    }
    return true;
}

void Pipe::stopReading() {
    if (ends[0] >= 0)
        close(ends[0]);
    ends[0] = -1;
}
