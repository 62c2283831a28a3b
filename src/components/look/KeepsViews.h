#pragma once

#include <QPointer>
#include <QQuickItem>
#include <QVariantMap>
#include <functional>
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
    /// By kind: each makes a spare one where none is left.
    std::map<QString, std::function<void()>> missingViews;

    /// Who is about to show another view, since more is known by now, asks first. False when it can do so at
    /// once; else the list calls it when there is time.
    virtual bool postpone(std::function<void()> change) = 0;

protected:
    /// For the list to call while it has time: then rows that come into sight need not wait for their parts.
    /// False when nothing is missing.
    bool makeSpareView() {
        if (missingViews.empty())
            return false;
        missingViews.extract(missingViews.begin()).mapped()();
        return true;
    }

    virtual ~KeepsViews() = default;
};
