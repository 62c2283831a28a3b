#pragma once

#include <QByteArray>
#include <QJsonValue>
#include <QString>
#include <optional>
#include <vector>

class JsonDocument;
enum class JsonKind : quint8 { null, yes, no, number, text, array, object };

/// A value in a `JsonDocument`, which must exist for longer than the value.
class JsonValue {
public:
    class Iterator;

    /// An undefined value.
    JsonValue() = default;

    bool isUndefined() const { return !document; }
    bool isNull() const { return is(JsonKind::null); }
    bool isObject() const { return is(JsonKind::object); }
    bool isArray() const { return is(JsonKind::array); }
    std::optional<bool> boolean() const;
    /// Also accepts numbers whose fraction is zero, such as 1.0.
    std::optional<qint64> integer() const;
    std::optional<double> number() const;
    std::optional<QString> text() const;

    /// The elements of a list, or the values in an object.
    Iterator begin() const;
    Iterator end() const;
    qsizetype size() const;
    /// The key of this value in its object.
    QString key() const;
    /// Returns the value with this key in an object. With `snakeCase`, the key may also be the snake_case
    /// form of the name, which takes precedence. If a key occurs twice, the last one is used.
    JsonValue find(const char* name, bool snakeCase) const;

    /// Returns a copy that doesn't need the document.
    QJsonValue copy() const;

private:
    friend class JsonDocument;
    JsonValue(const JsonDocument* document, quint32 place)
        : document(document)
        , place(place) {}

    bool is(JsonKind kind) const;

    const JsonDocument* document = nullptr;
    quint32 place = 0;
};

/// A parsed JSON text. It only stores where the values are, and converts them on request. That is several
/// times faster than `QJsonDocument`, which converts everything.
class JsonDocument {
public:
    /// Throws `JsonFailure`.
    explicit JsonDocument(QByteArray text);

    JsonValue root() const { return {this, 0}; }

private:
    friend class JsonValue;
    class Parser;

    /// A value in the document. The values of a list or an object follow it; in an object, each of them comes
    /// after its key.
    struct Node {
        /// The position in the text.
        quint32 start;
        /// The length in bytes, or the number of values in a list or an object.
        quint32 size;
        /// The index of the node after this one and all its values.
        quint32 next;
        JsonKind kind;
        bool isEscaped;
    };

    QByteArrayView written(const Node& node) const {
        return QByteArrayView(text).sliced(node.start, node.size);
    }
    QString textOf(const Node& node) const;

    /// A text in the document, and its conversion.
    struct CachedText {
        QByteArrayView written;
        QString text;
    };

    QByteArray text;
    std::vector<Node> nodes;
    /// A cache of the last converted texts, by their hash. Long documents contain the same names and ids many
    /// times, which share their memory like this. Empty for short documents.
    mutable std::vector<CachedText> made;
};

class JsonValue::Iterator {
public:
    JsonValue operator*() const { return {document, place}; }
    Iterator& operator++();
    bool operator!=(const Iterator& other) const { return place != other.place; }

private:
    friend class JsonValue;
    Iterator(const JsonDocument* document, quint32 place, quint32 keys)
        : document(document)
        , place(place)
        , keys(keys) {}

    const JsonDocument* document;
    quint32 place;
    /// The number of nodes before each value: 1 in an object, for the key, and 0 in a list.
    quint32 keys;
};
