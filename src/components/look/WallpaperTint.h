#pragma once

#include <QColor>
#include <QObject>

/// A background colour for chats. It is the same in the light and in the dark theme.
struct WallpaperTint {
    Q_GADGET
public:
    /// In the order of `ChatBackgroundPicker`.
    enum Name { Rose, Coral, Peach, Green, Sky, Purple, Yellow, Teal, Blue, Sand, Gray, Slate };
    Q_ENUM(Name)
    static constexpr int count = Slate + 1;

    static QColor color(Name name);
    /// Multiplies the saturation, and keeps the brightness.
    static QColor vivid(const QColor& color, double saturation);
};
