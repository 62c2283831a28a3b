#pragma once

#include <QByteArray>

/// A pipe between this program's own code and a GStreamer pipeline.
class Pipe {
public:
    Pipe();
    ~Pipe();
    Pipe(const Pipe&) = delete;

    int reader() const { return ends[0]; }
    int writer() const { return ends[1]; }
    /// Blocks until everything has been written. Returns false if the reading end has been closed.
    bool write(const QByteArray& bytes) const;
    void stopReading();

private:
    int ends[2];
};
