#pragma once

#include <QQmlIncubator>
#include <QQuickItem>

/// Creates items synchronously. With `QQmlComponent::create`, the component would keep everything that was
/// needed for that, which is many times the size of a small item.
class ItemIncubator final : private QQmlIncubator {
public:
    /// Calls `prepare` before the item is complete. Returns null and logs a warning on failure. Components
    /// that were loaded from a file have no context of their own: pass one that exists as long as the item.
    static QQuickItem* make(QQmlComponent& component, const QVariantMap& properties,
                            std::function<void(QQuickItem&)> prepare, QQmlContext* context = nullptr);

private:
    explicit ItemIncubator(std::function<void(QQuickItem&)> prepare)
        : QQmlIncubator(Synchronous)
        , prepare(std::move(prepare)) {}
    void setInitialState(QObject* made) override;

    const std::function<void(QQuickItem&)> prepare;
};
