#pragma once

#include "Json.h"

#include <memory>

/// A value that never changes. Copies share it, so copying and comparing them is fast.
template <class T>
class Shared {
public:
    Shared(T value)
        : content(std::make_shared<const T>(std::move(value))) {}

    const T& operator*() const { return *content; }
    const T* operator->() const { return content.get(); }
    operator const T&() const { return *content; }

    bool operator==(const Shared& other) const {
        return content == other.content || *content == *other.content;
    }

private:
    std::shared_ptr<const T> content;
};

template <class T>
struct JsonCodec<Shared<T>> {
    static Shared<T> read(const JsonValue& value, Keys keys) { return fromJson<T>(value, keys); }
    static QJsonValue write(const Shared<T>& value, Keys keys) { return toJson(*value, keys); }
};
