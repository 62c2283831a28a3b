#pragma once

#include <QByteArray>
#include <QJsonValue>
#include <QString>
#include <optional>
#include <vector>

class JsonDocument;
enum class JsonKind : quint8 { null, yes, no, number, text, array, object };

/// A value in a text that is being read. It lasts as long as its `JsonDocument`.
class JsonValue {
public:
    class Iterator;

    /// A missing value.
    JsonValue() = default;

    bool isUndefined() const { return !document; }
    bool isNull() const { return is(JsonKind::null); }
    bool isObject() const { return is(JsonKind::object); }
    bool isArray() const { return is(JsonKind::array); }
    std::optional<bool> boolean() const;
    /// Also of a number that is written with a fraction of zero.
    std::optional<qint64> integer() const;
    std::optional<double> number() const;
    std::optional<QString> text() const;

    /// The elements of a list, or the values in an object.
    Iterator begin() const;
    Iterator end() const;
    qsizetype size() const;
    /// Of a value in an object.
    QString key() const;
    /// The value in an object whose key is this name in its snake_case form, or else as it stands. Where a
    /// key is there twice, the last one counts.
    JsonValue find(const char* name, bool snakeCase) const;

    /// A copy that lasts.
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

/// A parsed text. It only marks where the values are, and these are made when they are asked for: several
/// times faster than Qt's own documents, which build everything.
class JsonDocument {
public:
    /// Throws `JsonFailure`.
    explicit JsonDocument(QByteArray text);

    JsonValue root() const { return {this, 0}; }

private:
    friend class JsonValue;
    class Parser;

    /// Those of a list follow it; those of an object do too, each after its key.
    struct Node {
        /// In the text: what it is read from.
        quint32 start;
        /// In bytes, or how many values there are in a list or an object.
        quint32 size;
        /// The node after this one and all that is in it.
        quint32 next;
        JsonKind kind;
        bool isEscaped;
    };

    QByteArrayView written(const Node& node) const {
        return QByteArrayView(text).sliced(node.start, node.size);
    }
    QString textOf(const Node& node) const;

    /// What a text in the document was read as.
    struct MadeText {
        QByteArrayView written;
        QString text;
    };

    QByteArray text;
    std::vector<Node> nodes;
    /// The last texts that were made, each in the place that its letters lead to. In a long document the same
    /// names and ids come again and again: they share their memory. Empty for a short one.
    mutable std::vector<MadeText> made;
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
    /// How many nodes stand before each value.
    quint32 keys;
};
