#include "Sound.h"

#include "RunningProgram.h"

#include <QtEndian>
#include <array>
#include <cmath>
#include <numbers>

namespace sound {

using namespace std::chrono_literals;

namespace {

constexpr qsizetype wavHead = 44;

/// A short tone for each letter, so that words and sentences can be told apart.
QByteArray hum(const QString& text, bool isLow) {
    constexpr int letterTime = 65;
    constexpr std::array<double, 5> steps{1, 9.0 / 8, 5.0 / 4, 3.0 / 2, 5.0 / 3};
    QByteArray samples;
    for (const auto letter : text) {
        const double pitch = (isLow ? 130 : 220) * steps[letter.toLower().unicode() % steps.size()];
        const auto count = bytesOf(letterTime) / 2;
        for (qsizetype index = 0; index < count; ++index) {
            const double part = double(index) / double(count),
                         turn = 2 * std::numbers::pi * pitch * double(index) / rate;
            const double wave = std::sin(turn) + 0.4 * std::sin(2 * turn) + 0.2 * std::sin(3 * turn);
            const auto value = letter.isLetterOrNumber()
                                   ? qint16(6000 * std::sin(std::numbers::pi * part) * wave)
                                   : qint16(0);
            samples.append(reinterpret_cast<const char*>(&value), sizeof value);
        }
    }
    return samples;
}

} // namespace

double loudness(const QByteArray& samples) {
    const auto* const values = reinterpret_cast<const qint16*>(samples.constData());
    const auto count = samples.size() / 2;
    double sum = 0;
    for (qsizetype index = 0; index < count; ++index)
        sum += double(values[index]) * values[index];
    return count ? std::sqrt(sum / double(count)) / 32768 : 0;
}

Task<QByteArray> speak(QString text, QString timbre, QString language) {
    const QString voice = (language == u"zh" ? "cmn+" : "en-us+") + timbre;
    try {
        const auto wav = co_await runProgram({.program = "espeak-ng",
                                              .arguments = {"-v", voice, "-s", "165", "--stdin", "--stdout"},
                                              .input = text.toUtf8(),
                                              .timeout = 10s});
        if (wav.size() > wavHead)
            co_return wav.sliced(wavHead);
    } catch (const ProgramFailure&) {
    }
    co_return hum(text, timbre.startsWith('m'));
}

QByteArray asWav(const QByteArray& samples) {
    const auto number = [](auto value) {
        value = qToLittleEndian(value);
        return QByteArray(reinterpret_cast<const char*>(&value), sizeof value);
    };
    const auto size = quint32(samples.size());
    return "RIFF" + number(size + 36) + "WAVEfmt " + number(quint32(16)) + number(quint16(1)) +
           number(quint16(1)) + number(quint32(rate)) + number(quint32(2 * rate)) + number(quint16(2)) +
           number(quint16(16)) + "data" + number(size) + samples;
}

} // namespace sound
