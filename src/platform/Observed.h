#pragma once

#include <QObject>
#include <QProperty>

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
    QProperty<Type> name;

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
    QProperty<Type> name;
