#include "SpokenDialogue.h"

#include "Clock.h"
#include "MediaDevices.h"
#include "Sound.h"

namespace {

/// The shortest utterance that is answered, in milliseconds. Anything shorter is noise, such as a cough.
constexpr int minWordDuration = 350;

} // namespace

SpokenDialogue::SpokenDialogue(QString timbre)
    : timbre(std::move(timbre)) {
    clock.start();
    MediaDevices::current().microphone = virtualMicrophone.source();
    MediaDevices::current().loudspeaker = speechDetector.sink();
    connect(&speechDetector, &SpeechDetector::began, this, [this] {
        talking.cancel();
        virtualMicrophone.stopSpeaking();
        speechDetector.expectEcho(false);
    });
    connect(&speechDetector, &SpeechDetector::ended, this, [this](int length, int pause) {
        const int end = time() - pause;
        const auto interrupted = std::exchange(remainingText, {});
        if (length >= minWordDuration)
            Q_EMIT heard(std::max(end - length, 0), end);
        else if (!interrupted.isEmpty())
            lines.push_front(interrupted);
        sayNext();
    });
}

void SpokenDialogue::say(const QString& line) {
    lines.push_back(line);
    sayNext();
}

void SpokenDialogue::sayNext() {
    if (!talking && !speechDetector.isSpeechDetected())
        talking = scope.start(talk());
}

Task<> SpokenDialogue::talk() {
    while (!lines.empty()) {
        const auto line = lines.front();
        const auto spoken = co_await sound::speak(line, timbre);
        lines.pop_front();
        speechDetector.expectEcho(true);
        virtualMicrophone.say(spoken);
        const auto begun = Clock::now();
        const int start = time(), length = sound::millisecondsOf(spoken.size());
        const auto words = line.split(' ', Qt::SkipEmptyParts);
        constexpr int together = 4;
        qsizetype said = 0;
        for (qsizetype index = 0; index < words.size(); index += together) {
            remainingText = words.mid(index).join(' ');
            const auto phrase = words.mid(index, together).join(' ') + ' ';
            const auto timeAt = [&](qsizetype letters) { return int(length * letters / (line.size() + 1)); };
            const int from = timeAt(said), to = timeAt(said += phrase.size());
            Q_EMIT saying(phrase, start + from, start + to);
            co_await sleepUntil(begun + std::chrono::milliseconds(to));
        }
        remainingText.clear();
        co_await sleepFor(300ms);
        speechDetector.expectEcho(false);
    }
}

#include "moc_SpokenDialogue.cpp"
