#pragma once

#include <QQmlIncubator>
#include <QQuickItem>

/// Makes items, at once. A component that makes one itself goes on to hold all that it needed for that, which
/// is many times the size of a small item.
class ItemIncubator final : private QQmlIncubator {
public:
    /// `prepare` is called before the item is complete. Null, and a warning in the log, where it can't be
    /// made.
    static QQuickItem* make(QQmlComponent& component, const QVariantMap& properties,
                            std::function<void(QQuickItem&)> prepare);

private:
    explicit ItemIncubator(std::function<void(QQuickItem&)> prepare)
        : QQmlIncubator(Synchronous)
        , prepare(std::move(prepare)) {}
    void setInitialState(QObject* made) override;

    const std::function<void(QQuickItem&)> prepare;
};
