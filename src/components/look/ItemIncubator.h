#pragma once

#include <QQmlIncubator>
#include <QQuickItem>

/// Makes items, at once. A component that makes one itself goes on to hold all that it needed for that, which
/// is many times the size of a small item.
class ItemIncubator final : private QQmlIncubator {
public:
    /// `prepare` is called before the item is complete. Null, and a warning in the log, where it can't be
    /// made. Views that are files of their own stand in no context yet: they end with the given one.
    static QQuickItem* make(QQmlComponent& component, const QVariantMap& properties,
                            std::function<void(QQuickItem&)> prepare, QQmlContext* context = nullptr);

private:
    explicit ItemIncubator(std::function<void(QQuickItem&)> prepare)
        : QQmlIncubator(Synchronous)
        , prepare(std::move(prepare)) {}
    void setInitialState(QObject* made) override;

    const std::function<void(QQuickItem&)> prepare;
};
