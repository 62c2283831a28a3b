#pragma once

#include <QQuickItem>

/// What a button says is what it does, but for numbers: "Next mention (3 left)" stays the same. Other items
/// have no words of that kind.
struct ButtonWords {
    QString title;
    /// Some also tell what they act on.
    QString actsOn;
    bool operator==(const ButtonWords&) const = default;

    static ButtonWords of(const QQuickItem& item) {
        if (!item.inherits("QQuickAbstractButton"))
            return {};
        return {item.property("text").toString().removeIf([](QChar letter) { return letter.isDigit(); }),
                item.property("actsOn").toString()};
    }
};
