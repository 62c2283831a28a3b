#pragma once

#include <QColor>
#include <QObject>

/// A colour that can lie behind chats. It is the same in the light and in the dark theme.
struct WallpaperTint {
    Q_GADGET
public:
    /// In the order in which they are offered.
    enum Name { Rose, Coral, Peach, Green, Sky, Purple, Yellow, Teal, Blue, Sand, Gray, Slate };
    Q_ENUM(Name)
    static constexpr int count = Slate + 1;

    static QColor color(Name name);
    /// As bright as before, with so many times its saturation.
    static QColor vivid(const QColor& color, double saturation);
};
