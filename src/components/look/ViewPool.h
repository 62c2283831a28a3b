#pragma once

#include <QPointer>
#include <QQuickItem>
#include <QVariantMap>
#include <functional>
#include <map>
#include <vector>

/// Base class of lists whose rows reuse each other's views: when a row no longer needs a view, any other row
/// can take it. See `RecyclingRepeater.shared`.
class ViewPool {
public:
    struct View {
        QString kind;
        QVariantMap fields;
        QPointer<QQuickItem> item;
    };
    /// Unused views by kind. Each is still a child of the row that showed it last, and is deleted with it.
    std::map<QString, std::vector<View>> spareViews;
    /// Kinds without an unused view, each with a function that creates one.
    std::map<QString, std::function<void()>> missingViews;

    /// Called when a row is about to change its views, for example because its content has been loaded.
    /// Returns false if it can do that immediately. Otherwise, the list calls `change` when it has time.
    virtual bool postpone(std::function<void()> change) = 0;

protected:
    /// Creates a missing view in advance, so that rows that scroll into view needn't wait for it. To be
    /// called when the list has time. Returns false if nothing is missing.
    bool makeSpareView() {
        if (missingViews.empty())
            return false;
        missingViews.extract(missingViews.begin()).mapped()();
        return true;
    }

    virtual ~ViewPool() = default;
};
