#include "Talker.h"

#include "Clock.h"
#include "MediaDevices.h"
#include "Sound.h"

namespace {

/// The shortest utterance that is answered, in milliseconds. Anything shorter is noise, such as a cough.
constexpr int shortestWord = 350;

} // namespace

Talker::Talker(QString timbre)
    : timbre(std::move(timbre)) {
    clock.start();
    MediaDevices::current().microphone = mouth.source();
    MediaDevices::current().loudspeaker = ears.sink();
    connect(&ears, &Ears::began, this, [this] {
        talking.cancel();
        mouth.hush();
        ears.expectEcho(false);
    });
    connect(&ears, &Ears::ended, this, [this](int length, int pause) {
        const int end = time() - pause;
        const auto interrupted = std::exchange(unsaid, {});
        if (length >= shortestWord)
            Q_EMIT heard(std::max(end - length, 0), end);
        else if (!interrupted.isEmpty())
            lines.push_front(interrupted);
        goOn();
    });
}

void Talker::say(const QString& line) {
    lines.push_back(line);
    goOn();
}

void Talker::goOn() {
    if (!talking && !ears.hears())
        talking = scope.start(talk());
}

Task<> Talker::talk() {
    while (!lines.empty()) {
        const auto line = lines.front();
        const auto spoken = co_await sound::speak(line, timbre);
        lines.pop_front();
        ears.expectEcho(true);
        mouth.say(spoken);
        const auto begun = Clock::now();
        const int start = time(), length = sound::millisecondsOf(spoken.size());
        const auto words = line.split(' ', Qt::SkipEmptyParts);
        constexpr int together = 4;
        qsizetype said = 0;
        for (qsizetype index = 0; index < words.size(); index += together) {
            unsaid = words.mid(index).join(' ');
            const auto phrase = words.mid(index, together).join(' ') + ' ';
            const auto timeAt = [&](qsizetype letters) { return int(length * letters / (line.size() + 1)); };
            const int from = timeAt(said), to = timeAt(said += phrase.size());
            Q_EMIT saying(phrase, start + from, start + to);
            co_await sleepUntil(begun + std::chrono::milliseconds(to));
        }
        unsaid.clear();
        co_await sleepFor(300ms);
        ears.expectEcho(false);
    }
}

#include "moc_Talker.cpp"
