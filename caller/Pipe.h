#pragma once

#include <QByteArray>

/// Leads from one part of this program to another.
class Pipe {
public:
    Pipe();
    ~Pipe();
    Pipe(const Pipe&) = delete;

    int reader() const { return ends[0]; }
    int writer() const { return ends[1]; }
    /// Waits until all of it has been taken. False when nobody reads any more.
    bool write(const QByteArray& bytes) const;
    void stopReading();

private:
    int ends[2];
};
