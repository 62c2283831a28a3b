#include "Talker.h"

#include "Clock.h"
#include "MediaDevices.h"
#include "Sound.h"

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
        Q_EMIT heard(std::max(end - length, 0), end);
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
        const auto line = std::exchange(lines.front(), {});
        lines.pop_front();
        const auto spoken = co_await sound::speak(line, timbre);
        ears.expectEcho(true);
        mouth.say(spoken);
        const auto begun = Clock::now();
        const int start = time(), length = sound::millisecondsOf(spoken.size());
        const auto words = line.split(' ', Qt::SkipEmptyParts);
        constexpr int together = 4;
        qsizetype said = 0;
        for (qsizetype index = 0; index < words.size(); index += together) {
            const auto phrase = words.mid(index, together).join(' ') + ' ';
            const auto timeAt = [&](qsizetype letters) { return int(length * letters / (line.size() + 1)); };
            const int from = timeAt(said), to = timeAt(said += phrase.size());
            Q_EMIT saying(phrase, start + from, start + to);
            co_await sleepUntil(begun + std::chrono::milliseconds(to));
        }
        co_await sleepFor(300ms);
        ears.expectEcho(false);
    }
}

#include "moc_Talker.cpp"
