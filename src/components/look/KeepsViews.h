#pragma once

#include <QPointer>
#include <QQuickItem>
#include <QVariantMap>
#include <map>
#include <vector>

/// A list whose rows lend each other parts of them: what one no longer shows serves the next one, wherever it
/// stands. See `Slots.shared`.
class KeepsViews {
public:
    struct View {
        QString kind;
        QVariantMap fields;
        QPointer<QQuickItem> item;
    };
    /// By kind. Each is still a child of the row that showed it last, and goes with it.
    std::map<QString, std::vector<View>> spareViews;

protected:
    virtual ~KeepsViews() = default;
};
