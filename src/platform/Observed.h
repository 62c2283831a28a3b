#pragma once

#include <QObject>
#include <QProperty>
#include <concepts>
#include <utility>

/// To be called inside a binding.
void followPlaceholders();

/// A property whose bindings may read more values than at first, up to thirty. Those of Qt 6.4 crash when a
/// change makes them read more than they have room for, so these start with that room. What is worked out of
/// a whole list takes a Follower.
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
        QProperty<Value>::setBinding([work = std::move(work), begun = false]() mutable -> Value {
            if (!std::exchange(begun, true))
                followPlaceholders();
            return work();
        });
    }
};

/// A value of a model that views and other models follow. Writing an equal value tells nobody.
/// A type with a comma in its name needs an alias.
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

/// A value that views only read: bound to others in the constructor, or written by the model itself.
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
