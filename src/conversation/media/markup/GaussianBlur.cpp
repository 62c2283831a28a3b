#include "GaussianBlur.h"

#include <QTransform>
#include <array>
#include <cmath>

namespace {

/// Returns the widths of three box blurs that together come close to a Gaussian blur.
std::array<int, 3> spansFor(double sigma) {
    const double ideal = std::sqrt(12 * sigma * sigma / 3 + 1);
    int narrow = int(ideal);
    if (narrow % 2 == 0)
        --narrow;
    const double narrowOnes =
        (12 * sigma * sigma - 3 * narrow * narrow - 12 * narrow - 9) / (-4 * narrow - 4);
    std::array<int, 3> spans{};
    for (int index = 0; index < 3; ++index)
        spans[size_t(index)] = index < std::lround(narrowOnes) ? narrow : narrow + 2;
    return spans;
}

struct Sum {
    std::array<quint32, 4> channels{};

    void add(QRgb pixel) {
        for (int channel = 0; channel < 4; ++channel)
            channels[size_t(channel)] += (pixel >> (8 * channel)) & 0xFF;
    }
    void remove(QRgb pixel) {
        for (int channel = 0; channel < 4; ++channel)
            channels[size_t(channel)] -= (pixel >> (8 * channel)) & 0xFF;
    }
    /// `share` is 2^24 divided by the number of pixels.
    QRgb mean(quint64 share) const {
        QRgb pixel = 0;
        for (int channel = 0; channel < 4; ++channel)
            pixel |= QRgb((channels[size_t(channel)] * share + (1 << 23)) >> 24) << (8 * channel);
        return pixel;
    }
};

void blurLine(const QRgb* from, QRgb* to, int length, int span) {
    const int reach = span / 2;
    const auto at = [&](int place) { return from[std::clamp(place, 0, length - 1)]; };
    const quint64 share = (1 << 24) / quint64(span);
    Sum sum;
    for (int place = -reach; place <= reach; ++place)
        sum.add(at(place));
    for (int place = 0; place < length; ++place) {
        to[place] = sum.mean(share);
        sum.remove(at(place - reach));
        sum.add(at(place + reach + 1));
    }
}

void blurLines(QImage& picture, const std::array<int, 3>& spans) {
    std::vector<QRgb> one(size_t(picture.width()));
    auto other = one;
    for (int y = 0; y < picture.height(); ++y) {
        auto* const line = reinterpret_cast<QRgb*>(picture.scanLine(y));
        blurLine(line, one.data(), picture.width(), spans[0]);
        blurLine(one.data(), other.data(), picture.width(), spans[1]);
        blurLine(other.data(), line, picture.width(), spans[2]);
    }
}

} // namespace

QImage blurred(const QImage& picture, double sigma) {
    const auto spans = spansFor(sigma);
    auto result = picture.convertToFormat(QImage::Format_ARGB32_Premultiplied);
    blurLines(result, spans);
    result = result.transformed(QTransform().rotate(90));
    blurLines(result, spans);
    return result.transformed(QTransform().rotate(-90));
}
