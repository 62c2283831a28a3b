#pragma once

#include <QObject>
#include <QProperty>
#include <QtQml/qqmlregistration.h>
#include <concepts>
#include <functional>
#include <memory>
#include <optional>
#include <utility>

/// Base class for bindings that read a varying number of values. Qt 6.4 crashes if a binding reads more
/// values in a later evaluation than it has room for. So a binding reads the values itself only once; after
/// that, it observes a new binding, which reads them.
class Reading {
public:
    Reading();
    Reading(Reading&&) noexcept;
    virtual ~Reading();

protected:
    /// Calls `read` now, and again if the values change during the evaluation.
    void evaluate();

private:
    class Reader;

    virtual void read() = 0;

    std::unique_ptr<Reader> reader;
};

template <class Value, std::invocable Work>
class ReadingOf final : public Reading {
public:
    explicit ReadingOf(Work work)
        : work(std::move(work)) {}

    Value operator()() {
        if (!std::exchange(begun, true))
            return work();
        evaluate();
        return *std::exchange(value, std::nullopt);
    }

private:
    void read() override { value.emplace(work()); }

    Work work;
    bool begun = false;
    std::optional<Value> value;
};

/// A QProperty whose bindings may read any number of values. For what is calculated from a whole list, use a
/// `DeferredObserver` instead: a binding is evaluated for every single change.
template <class Value>
class ObservedValue : public QProperty<Value> {
public:
    using QProperty<Value>::QProperty;

    ObservedValue& operator=(Value value) {
        this->setValue(std::move(value));
        return *this;
    }

    auto setBinding(const QPropertyBinding<Value>& binding) { return QProperty<Value>::setBinding(binding); }
    template <std::invocable Work>
    void setBinding(Work work) {
        QProperty<Value>::setBinding(ReadingOf<Value, Work>(std::move(work)));
    }

    /// Calls a member function of `observer`, or another function, after each change, until the observer or
    /// the value is deleted.
    template <std::derived_from<QObject> Observer, class Handler>
    void onChange(Observer* observer, Handler handler) {
        if constexpr (std::is_member_function_pointer_v<Handler>)
            onChange(observer, [observer, handler] { (observer->*handler)(); });
        else
            // Reset the change handler here: if a signal of the observer deletes it, Qt keeps the connection
            // until the signal returns.
            QObject::connect(observer, &QObject::destroyed, observer,
                             [change = std::optional(this->onValueChanged(std::move(handler)))]() mutable {
                                 change.reset();
                             });
    }
};

/// Declares a property of a model that views and other models can observe. Writing an equal value notifies
/// nobody. Use an alias for types with a comma in their name.
#define OBSERVED(Type, name)                                                                                 \
    Q_PROPERTY(Type name READ read_##name WRITE write_##name BINDABLE bindable_##name)                       \
public:                                                                                                      \
    Type read_##name() const {                                                                               \
        return name.value();                                                                                 \
    }                                                                                                        \
    void write_##name(Type const& value) {                                                                   \
        name = value;                                                                                        \
    }                                                                                                        \
    QBindable<Type> bindable_##name() {                                                                      \
        return &name;                                                                                        \
    }                                                                                                        \
    ObservedValue<Type> name;

/// Declares a property that is read-only for views. The model binds it to other values in its constructor, or
/// writes it.
#define DERIVED(Type, name)                                                                                  \
    Q_PROPERTY(Type name READ read_##name BINDABLE bindable_##name)                                          \
public:                                                                                                      \
    Type read_##name() const {                                                                               \
        return name.value();                                                                                 \
    }                                                                                                        \
    QBindable<Type> bindable_##name() {                                                                      \
        return &name;                                                                                        \
    }                                                                                                        \
    ObservedValue<Type> name;
