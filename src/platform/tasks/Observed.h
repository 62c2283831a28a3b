#pragma once

#include <QObject>
#include <QProperty>
#include <concepts>
#include <functional>
#include <memory>
#include <optional>
#include <utility>

/// What a binding reads. Qt 6.4 crashes when a binding that it evaluates again reads more values than it has
/// room for. So only its first evaluation reads them itself; each later one has them read by a new binding,
/// and follows that.
class Reading {
public:
    Reading();
    Reading(Reading&&) noexcept;
    virtual ~Reading();

protected:
    /// Calls `read`, now and maybe later.
    void follow();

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
        follow();
        return *std::exchange(value, std::nullopt);
    }

private:
    void read() override { value.emplace(work()); }

    Work work;
    bool begun = false;
    std::optional<Value> value;
};

/// A property whose bindings may read any number of values. What is worked out of a whole list takes a
/// Follower all the same: a binding is at it again with every single change.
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
