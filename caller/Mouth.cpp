#include "Mouth.h"

#include "Sound.h"

#include <fcntl.h>

Mouth::Mouth()
    : worker([this] { work(); }) {}

Mouth::~Mouth() {
    pipe.stopReading();
    worker.join();
}

QByteArray Mouth::source() const {
    return "fdsrc fd=" + QByteArray::number(pipe.reader()) +
           " ! rawaudioparse use-sink-caps=false format=pcm pcm-format=s16le num-channels=1 sample-rate=" +
           QByteArray::number(sound::rate) + " ! clocksync";
}

void Mouth::say(const QByteArray& more) {
    const QMutexLocker lock(&mutex);
    sound += more;
}

void Mouth::hush() {
    const QMutexLocker lock(&mutex);
    sound.clear();
}

/// Runs in a thread. `write` blocks until the call needs more sound. The pipe is small to keep the latency
/// low.
void Mouth::work() {
    fcntl(pipe.writer(), F_SETPIPE_SZ, 4096);
    constexpr auto size = sound::bytesOf(20);
    QByteArray piece;
    do {
        const QMutexLocker lock(&mutex);
        piece = sound.first(std::min(size, sound.size()));
        sound.remove(0, piece.size());
        piece.resize(size, '\0');
        level = sound::loudness(piece);
    } while (pipe.write(piece));
}
