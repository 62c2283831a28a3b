#pragma once

#include "Json.h"

#include <concepts>
#include <memory>

/// An optional value that is stored outside of its record: for large values that are seldom set, and for
/// records that contain their own type. Copies share the value, which never changes. A record with its own
/// comparison only needs a declaration of the type.
template <class T>
class Boxed {
public:
    Boxed() = default;
    Boxed(std::nullopt_t) {}
    Boxed(T value)
        : content(std::make_shared<const T>(std::move(value))) {}
    template <std::same_as<std::optional<T>> Optional>
    Boxed(Optional value) {
        if (value)
            content = std::make_shared<const T>(*std::move(value));
    }

    explicit operator bool() const { return content != nullptr; }
    const T& operator*() const { return *content; }
    const T* operator->() const { return content.get(); }

    bool operator==(const Boxed& other) const {
        return content == other.content || (content && other.content && *content == *other.content);
    }

private:
    std::shared_ptr<const T> content;
};

template <class T>
inline constexpr bool isOptional<Boxed<T>> = true;

template <class T>
struct JsonCodec<Boxed<T>> {
    static Boxed<T> read(const JsonValue& value, Keys keys) {
        return fromJson<std::optional<T>>(value, keys);
    }
    static QJsonValue write(const Boxed<T>& value, Keys keys) {
        return value ? toJson(*value, keys) : QJsonValue();
    }
};
