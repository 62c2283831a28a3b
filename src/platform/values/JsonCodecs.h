#pragma once

#include "Fields.h"
#include "Json.h"

/// The implementation of the templates in Json.h, and the codecs of the usual types.

namespace detail {

template <class T>
constexpr const char* jsonName(const char* own) {
    for (const auto& name : jsonNames<T>)
        if (name.own == own)
            return name.written;
    return own;
}

[[noreturn]] void failJson(const char* expected);
qint64 readInteger(const JsonValue& value);

void readScalar(const JsonValue& value, bool& result);
void readScalar(const JsonValue& value, double& result);
void readScalar(const JsonValue& value, QString& result);
void readScalar(const JsonValue& value, QUuid& result);
void readScalar(const JsonValue& value, QUrl& result);
void readScalar(const JsonValue& value, QDateTime& result);
void readScalar(const JsonValue& value, QByteArray& result);
void readScalar(const JsonValue& value, QJsonValue& result);
void readScalar(const JsonValue& value, QJsonObject& result);
void readScalar(const JsonValue& value, QJsonArray& result);

template <class T>
QJsonValue writeScalar(const T& value) {
    return value;
}
/// Upper case, without braces.
QJsonValue writeScalar(const QUuid& value);
QJsonValue writeScalar(const QUrl& value);
/// Writes seconds since the start of 2001. ISO 8601 texts can also be read.
QJsonValue writeScalar(const QDateTime& value);
/// Base64.
QJsonValue writeScalar(const QByteArray& value);

template <class T>
concept Scalar = requires(const JsonValue& value, T& result) { readScalar(value, result); };

template <class List, bool lenient = false>
struct ListCodec {
    using Element = typename List::value_type;

    static List read(const JsonValue& value, Keys keys) {
        if (!value.isArray())
            failJson("a list");
        List list;
        if constexpr (requires { list.reserve(value.size()); })
            list.reserve(value.size());
        qsizetype index = 0;
        for (const auto element : value) {
            try {
                list.insert(list.end(), fromJson<Element>(element, keys));
                ++index;
            } catch (JsonFailure& failure) {
                if (lenient)
                    continue;
                failure.addOuter(QStringLiteral("[%1]").arg(index));
                throw;
            }
        }
        return list;
    }
    static QJsonValue write(const List& list, Keys keys) {
        QJsonArray array;
        for (const auto& element : list)
            array.append(toJson<Element>(element, keys));
        return array;
    }
};

template <class Set>
struct SetCodec {
    using Element = typename Set::value_type;

    static Set read(const JsonValue& value, Keys keys) {
        Set set;
        for (auto& element : fromJson<std::vector<Element>>(value, keys))
            set.insert(std::move(element));
        return set;
    }
    static QJsonValue write(const Set& set, Keys keys) {
        return toJson(std::vector<Element>(set.begin(), set.end()), keys);
    }
};

/// The keys of a map are data, so they are never converted to snake_case.
template <class Map>
struct MapCodec {
    using Element = typename Map::mapped_type;

    static Map read(const JsonValue& value, Keys keys) {
        if (!value.isObject())
            failJson("an object");
        Map map;
        for (const auto entry : value) {
            try {
                map[entry.key()] = fromJson<Element>(entry, keys);
            } catch (JsonFailure& failure) {
                failure.addOuter(entry.key());
                throw;
            }
        }
        return map;
    }
    static QJsonValue write(const Map& map, Keys keys) {
        QJsonObject object;
        for (auto entry = map.begin(); entry != map.end(); ++entry) {
            if constexpr (requires { entry->first; })
                object.insert(entry->first, toJson<Element>(entry->second, keys));
            else
                object.insert(entry.key(), toJson<Element>(entry.value(), keys));
        }
        return object;
    }
};

} // namespace detail

template <class T>
struct JsonCodec {
    static_assert(isDescribed<T>, "The type needs BOOST_DESCRIBE_STRUCT or a JsonCodec");
    static T read(const JsonValue& value, Keys keys) { return readRecord<T>(value, keys); }
    static QJsonValue write(const T& value, Keys keys) { return writeRecord(value, keys); }
};

template <detail::Scalar T>
struct JsonCodec<T> {
    static T read(const JsonValue& value, Keys) {
        T result;
        detail::readScalar(value, result);
        return result;
    }
    static QJsonValue write(const T& value, Keys) { return detail::writeScalar(value); }
};

template <std::integral T>
    requires(!std::same_as<T, bool>)
struct JsonCodec<T> {
    static T read(const JsonValue& value, Keys) {
        const auto number = detail::readInteger(value);
        if (!std::in_range<T>(number))
            detail::failJson("a number in the allowed range");
        return T(number);
    }
    static QJsonValue write(T value, Keys) { return qint64(value); }
};

template <class T>
    requires std::is_enum_v<T>
struct JsonCodec<T> {
    static T read(const JsonValue& value, Keys keys) {
        const auto text = fromJson<QString>(value, keys);
        if (const auto known = enumOf<T>(text))
            return *known;
        if (!jsonUnknown<T>)
            detail::failJson("one of the known texts");
        return *jsonUnknown<T>;
    }
    static QJsonValue write(T value, Keys) { return textOf(value); }
};

template <class T>
struct JsonCodec<std::optional<T>> {
    static std::optional<T> read(const JsonValue& value, Keys keys) {
        if (value.isNull() || value.isUndefined())
            return std::nullopt;
        return fromJson<T>(value, keys);
    }
    static QJsonValue write(const std::optional<T>& value, Keys keys) {
        return value ? toJson(*value, keys) : QJsonValue();
    }
};

template <class T>
struct JsonCodec<std::vector<T>> : detail::ListCodec<std::vector<T>> {};
template <class T>
struct JsonCodec<QList<T>> : detail::ListCodec<QList<T>> {};
template <class List>
struct JsonCodec<LenientList<List>> : detail::ListCodec<LenientList<List>, true> {};
template <class T>
struct JsonCodec<std::set<T>> : detail::SetCodec<std::set<T>> {};
template <class T>
struct JsonCodec<QSet<T>> : detail::SetCodec<QSet<T>> {};
template <class T>
struct JsonCodec<std::map<QString, T>> : detail::MapCodec<std::map<QString, T>> {};
template <class T>
struct JsonCodec<QMap<QString, T>> : detail::MapCodec<QMap<QString, T>> {};
template <class T>
struct JsonCodec<QHash<QString, T>> : detail::MapCodec<QHash<QString, T>> {};

template <class T>
T JsonReader::convert(const char* name, const JsonValue& value) const {
    try {
        return fromJson<T>(value, keys);
    } catch (JsonFailure& failure) {
        failure.addOuter(QString::fromUtf8(name));
        throw;
    }
}

template <class T>
T JsonReader::required(const char* name) const {
    const auto found = value(name);
    if (!isOptional<T> && found.isUndefined())
        throw JsonFailure(QString::fromUtf8(name), QStringLiteral("is missing"));
    return convert<T>(name, found);
}

template <class T>
std::optional<T> JsonReader::optional(const char* name) const {
    return convert<std::optional<T>>(name, value(name));
}

template <class T>
std::optional<T> JsonReader::readable(const char* name) const {
    try {
        return optional<T>(name);
    } catch (const JsonFailure&) {
        return std::nullopt;
    }
}

template <class T>
void JsonWriter::set(const char* name, const T& value) {
    if constexpr (isOptional<T>) {
        if (value)
            insert(name, toJson(*value, keys));
    } else {
        insert(name, toJson(value, keys));
    }
}

template <class T>
T readRecord(const JsonValue& value, Keys keys) {
    const JsonReader reader(value, keys);
    T record{};
    eachField<T>([&](auto field) {
        auto& member = record.*field.pointer;
        member = reader.required<std::remove_reference_t<decltype(member)>>(detail::jsonName<T>(field.name));
    });
    return record;
}

template <class T>
QJsonObject writeRecord(const T& record, Keys keys) {
    JsonWriter writer(keys);
    eachField<T>([&](auto field) { writer.set(detail::jsonName<T>(field.name), record.*field.pointer); });
    return writer.object;
}

template <class Enum>
QString textOf(Enum value) {
    const auto* name = boost::describe::enum_to_string(value, "");
    return QString::fromUtf8(detail::jsonName<Enum>(name));
}

template <class Enum>
std::optional<Enum> enumOf(const QString& text) {
    std::optional<Enum> found;
    [&]<template <class...> class List, class... Case>(List<Case...>) {
        ((text == QLatin1String(detail::jsonName<Enum>(Case::name)) ? void(found = Case::value) : void()),
         ...);
    }(boost::describe::describe_enumerators<Enum>());
    return found;
}
