#include "VirtualMicrophone.h"

#include "Sound.h"

#include <fcntl.h>

VirtualMicrophone::VirtualMicrophone()
    : worker([this] { work(); }) {}

VirtualMicrophone::~VirtualMicrophone() {
    pipe.stopReading();
    worker.join();
}

QByteArray VirtualMicrophone::source() const {
    return "fdsrc fd=" + QByteArray::number(pipe.reader()) +
           " ! rawaudioparse use-sink-caps=false format=pcm pcm-format=s16le num-channels=1 sample-rate=" +
           QByteArray::number(sound::rate) + " ! clocksync";
}

void VirtualMicrophone::say(const QByteArray& more) {
    const QMutexLocker lock(&mutex);
    sound += more;
}

void VirtualMicrophone::stopSpeaking() {
    const QMutexLocker lock(&mutex);
    sound.clear();
}

/// Runs in a thread. `write` blocks until the call needs more sound. The pipe is small to keep the latency
/// low.
void VirtualMicrophone::work() {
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
