#pragma once

#include "Failure.h"
#include "JsonDocument.h"

#include <QDateTime>
#include <QJsonArray>
#include <QJsonObject>
#include <QJsonValue>
#include <QMap>
#include <QSet>
#include <QUrl>
#include <QUuid>
#include <array>
#include <boost/describe.hpp>
#include <map>
#include <optional>
#include <set>
#include <utility>
#include <vector>

/// How the keys of a document relate to the fields of a record.
enum class Keys {
    asNamed,
    /// The service's way: snake_case keys; keys without underscores match a field's own name.
    snakeCase
};

/// A document that is no JSON, lacks a required key or holds a value of another type there.
class JsonFailure final : public Failure {
public:
    explicit JsonFailure(QString path, QString problem)
        : path(std::move(path))
        , problem(std::move(problem)) {}
    QString description() const override;
    int code() const override { return 4864; }
    /// Puts the key or the "[index]" of the value around it before the path.
    void addOuter(const QString& step);

    QString path;
    QString problem;
};

/// Reads and writes a type that is more than its fields. Specialise it for such a type:
///     static T read(const JsonValue& value, Keys keys);
///     static QJsonValue write(const T& value, Keys keys);
/// `JsonReader` and `JsonWriter` help with objects, `readRecord` and `writeRecord` do the plain fields.
template <class T>
struct JsonCodec;

/// Described structs, their enums and the usual containers are read strictly: a number is no text, 1.5 no
/// integer. A field must be there unless it is a std::optional, which may also be null; unknown keys are
/// ignored. Absent optionals are not written.
template <class T>
T fromJson(const JsonValue& value, Keys keys = Keys::asNamed) {
    return JsonCodec<T>::read(value, keys);
}
template <class T>
QJsonValue toJson(const T& value, Keys keys = Keys::asNamed) {
    return JsonCodec<T>::write(value, keys);
}

QJsonValue parseJson(const QByteArray& text);
QByteArray compactJson(const QJsonValue& value);

template <class T>
T decodeJson(const QByteArray& text, Keys keys = Keys::asNamed) {
    const JsonDocument document(text);
    return fromJson<T>(document.root(), keys);
}
/// For values that came in parts; a text is decoded faster as it is.
template <class T>
T fromJson(const QJsonValue& value, Keys keys = Keys::asNamed) {
    return decodeJson<T>(compactJson(value), keys);
}
template <class T>
QByteArray encodeJson(const T& value, Keys keys = Keys::asNamed) {
    return compactJson(toJson(value, keys));
}

/// The key or text in JSON of a field or enumerator that has another name in C++:
///     template <>
///     inline constexpr auto jsonNames<Plan> = std::to_array<JsonName>({{"isDefault", "default"}});
struct JsonName {
    std::string_view own;
    const char* written;
};
template <class T>
inline constexpr std::array<JsonName, 0> jsonNames{};

/// What an enum becomes when its text is none of its names; without it such a text is a failure.
///     template <>
///     inline constexpr std::optional<Role> jsonUnknown<Role> = Role::unknown;
template <class Enum>
inline constexpr std::optional<Enum> jsonUnknown;

/// A list that leaves out the elements that do not decode.
template <class List>
struct Lenient : List {
    using List::List;
    Lenient() = default;
    Lenient(List list)
        : List(std::move(list)) {}
};

/// The object that a type's own `JsonCodec` reads from. Names are those of fields, as `keys` says.
class JsonReader {
public:
    /// Fails when the value is no object.
    JsonReader(const JsonValue& value, Keys keys);

    /// A std::optional may be missing even here.
    template <class T>
    T required(const char* name) const;
    /// None when it is missing or null; another type is a failure.
    template <class T>
    std::optional<T> optional(const char* name) const;
    /// None when it is missing, null or does not decode.
    template <class T>
    std::optional<T> readable(const char* name) const;
    /// There, and not null.
    bool has(const char* name) const;
    /// Undefined when it is missing.
    JsonValue value(const char* name) const;

    const JsonValue object;
    const Keys keys;

private:
    template <class T>
    T convert(const char* name, const JsonValue& value) const;
};

/// The object that a type's own `JsonCodec` writes.
class JsonWriter {
public:
    explicit JsonWriter(Keys keys)
        : keys(keys) {}

    /// An absent optional is left out.
    template <class T>
    void set(const char* name, const T& value);

    QJsonObject object;
    const Keys keys;

private:
    void insert(const char* name, const QJsonValue& value);
};

/// The described fields alone, for a `JsonCodec` that adds to them.
template <class T>
T readRecord(const JsonValue& value, Keys keys);
template <class T>
QJsonObject writeRecord(const T& record, Keys keys);

/// The text of an enumerator, and back.
template <class Enum>
QString textOf(Enum value);
template <class Enum>
std::optional<Enum> enumOf(const QString& text);

#include "JsonCodecs.h"
