#include "WallpaperTint.h"

#include <algorithm>

QColor WallpaperTint::color(Name name) {
    static constexpr QRgb colors[count] = {0xEEAFB9, 0xEEB0A2, 0xECC8A9, 0xBFE9B4, 0xB4D7EF, 0xB5ABF1,
                                           0xE4D7B0, 0xACC7C0, 0xACBEE6, 0xCCC3B5, 0xC3C1BE, 0xB6BCC6};
    return QColor(colors[name]);
}

QColor WallpaperTint::vivid(const QColor& color, double saturation) {
    const double grey = 0.2126 * color.redF() + 0.7152 * color.greenF() + 0.0722 * color.blueF();
    const auto part = [&](double value) {
        return float(std::clamp(grey + saturation * (value - grey), 0.0, 1.0));
    };
    return QColor::fromRgbF(part(color.redF()), part(color.greenF()), part(color.blueF()));
}

#include "moc_WallpaperTint.cpp"
