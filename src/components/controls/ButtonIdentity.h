#pragma once

#include <QQuickItem>

/// Identifies what a button does by its text, but without the numbers: "Next mention (3 left)" stays the same
/// button when the number changes. Empty for other items.
struct ButtonIdentity {
    QString title;
    /// See `Clickable`.
    QString actsOn;
    bool operator==(const ButtonIdentity&) const = default;

    static ButtonIdentity of(const QQuickItem& item) {
        if (!item.inherits("QQuickAbstractButton"))
            return {};
        return {item.property("text").toString().removeIf([](QChar letter) { return letter.isDigit(); }),
                item.property("actsOn").toString()};
    }
};
