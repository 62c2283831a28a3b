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
    /// The service's format: the keys are in snake_case. A key without underscores may also be the field's
    /// name.
    snakeCase
};

/// The text isn't valid JSON, a required key is missing, or a value has the wrong type.
class JsonFailure final : public Failure {
public:
    explicit JsonFailure(QString path, QString problem)
        : path(std::move(path))
        , problem(std::move(problem)) {}
    QString description() const override;
    int code() const override { return 4864; }
    /// Adds the key or "[index]" of the surrounding value at the beginning of the path.
    void addOuter(const QString& step);

    QString path;
    QString problem;
};

/// Converts a type from and to JSON. Specialize it for a type that needs more than its plain fields:
///     static T read(const JsonValue& value, Keys keys);
///     static QJsonValue write(const T& value, Keys keys);
/// `JsonReader` and `JsonWriter` help with objects, and `readRecord` and `writeRecord` convert the plain
/// fields.
template <class T>
struct JsonCodec;

/// Converts described structs, enums and the usual containers. Reading is strict: a number isn't accepted as
/// a text, nor 1.5 as an integer. All fields are required, except for a std::optional, which may also be
/// null. Unknown keys are ignored. Empty optionals aren't written.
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
/// For values that have already been parsed. Decoding the original text is faster.
template <class T>
T fromJson(const QJsonValue& value, Keys keys = Keys::asNamed) {
    return decodeJson<T>(compactJson(value), keys);
}
template <class T>
QByteArray encodeJson(const T& value, Keys keys = Keys::asNamed) {
    return compactJson(toJson(value, keys));
}

/// The names of fields or enumerators that are different in JSON:
///     template <>
///     inline constexpr auto jsonNames<Plan> = std::to_array<JsonName>({{"isDefault", "default"}});
struct JsonName {
    std::string_view own;
    const char* written;
};
template <class T>
inline constexpr std::array<JsonName, 0> jsonNames{};

/// The value of an enum for unknown texts. Without it, an unknown text is an error.
///     template <>
///     inline constexpr std::optional<Role> jsonUnknown<Role> = Role::unknown;
template <class Enum>
inline constexpr std::optional<Enum> jsonUnknown;

/// A list that skips the elements that can't be decoded.
template <class List>
struct LenientList : List {
    using List::List;
    LenientList() = default;
    LenientList(List list)
        : List(std::move(list)) {}
};

/// Reads an object in the `JsonCodec` of a type. The names are those of fields, and are converted to `keys`.
class JsonReader {
public:
    /// Throws if the value isn't an object.
    JsonReader(const JsonValue& value, Keys keys);

    /// Throws if the key is missing, unless the type is a std::optional.
    template <class T>
    T required(const char* name) const;
    /// Returns nothing if the key is missing or null. Throws if the value has another type.
    template <class T>
    std::optional<T> optional(const char* name) const;
    /// Returns nothing if the key is missing or null, or if the value can't be decoded.
    template <class T>
    std::optional<T> readable(const char* name) const;
    /// Whether the key exists, and its value isn't null.
    bool has(const char* name) const;
    /// Returns an undefined value if the key is missing.
    JsonValue value(const char* name) const;

    const JsonValue object;
    const Keys keys;

private:
    template <class T>
    T convert(const char* name, const JsonValue& value) const;
};

/// Writes an object in the `JsonCodec` of a type.
class JsonWriter {
public:
    explicit JsonWriter(Keys keys)
        : keys(keys) {}

    /// Skips empty optionals.
    template <class T>
    void set(const char* name, const T& value);

    QJsonObject object;
    const Keys keys;

private:
    void insert(const char* name, const QJsonValue& value);
};

/// Convert only the described fields, for a `JsonCodec` that adds others.
template <class T>
T readRecord(const JsonValue& value, Keys keys);
template <class T>
QJsonObject writeRecord(const T& record, Keys keys);

/// Convert an enumerator to its text in JSON, and back.
template <class Enum>
QString textOf(Enum value);
template <class Enum>
std::optional<Enum> enumOf(const QString& text);

#include "JsonCodecs.h"
