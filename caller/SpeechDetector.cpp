#include "SpeechDetector.h"

#include "Sound.h"

#include <unistd.h>

namespace {

constexpr int pieceTime = 20;
/// The shortest sound that is treated as speech, in milliseconds.
constexpr int minSpeechDuration = 120;
/// The longest pause within speech, in milliseconds.
constexpr int maxPause = 800;

} // namespace

SpeechDetector::SpeechDetector() {
    connect(&sound, &QSocketNotifier::activated, this, &SpeechDetector::read);
    connect(&pulse, &QTimer::timeout, this, &SpeechDetector::listen);
    pulse.start(50);
}

QByteArray SpeechDetector::sink() const {
    return "audio/x-raw,format=S16LE,channels=1,rate=" + QByteArray::number(sound::rate) +
           " ! fdsink sync=false fd=" + QByteArray::number(pipe.writer());
}

void SpeechDetector::read() {
    QByteArray bytes(1 << 16, Qt::Uninitialized);
    bytes.resize(std::max<ssize_t>(::read(pipe.reader(), bytes.data(), size_t(bytes.size())), 0));
    remainingSamples += bytes;
    constexpr auto size = sound::bytesOf(pieceTime);
    for (; remainingSamples.size() >= size; remainingSamples.remove(0, size)) {
        const bool isLoud = sound::loudness(remainingSamples.first(size)) > threshold;
        loud = std::clamp(loud + (isLoud ? pieceTime : -pieceTime / 2), 0, minSpeechDuration);
        if (isLoud)
            sinceLoud.start();
    }
    if (hearing || loud < minSpeechDuration)
        return;
    hearing = true;
    sinceBegin.start();
    Q_EMIT began();
}

/// Detects the end of speech with a timer, because silence may arrive as quiet sound or not at all.
void SpeechDetector::listen() {
    if (!hearing || sinceLoud.elapsed() < maxPause)
        return;
    hearing = false;
    loud = 0;
    const auto pause = int(sinceLoud.elapsed());
    Q_EMIT ended(int(sinceBegin.elapsed()) - pause + minSpeechDuration, pause);
}

#include "moc_SpeechDetector.cpp"
