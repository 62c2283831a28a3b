#include "JsonDocument.h"

#include "Json.h"

#include <cctype>
#include <charconv>
#include <cmath>
#include <cstring>
#include <limits>

namespace {

/// The maximum depth of lists and objects: enough for forwarded messages within others, but too little to
/// overflow the stack.
constexpr int maxDepth = 512;
/// A list or an object that is nested too deeply. It has no other kind, and is copied as null.
constexpr JsonKind unreadable{255};

constexpr size_t longDocument = 1000;
constexpr size_t maxCachedTexts = 256;
constexpr qsizetype maxCachedLength = 100;

bool isDigit(char letter) {
    return letter >= '0' && letter <= '9';
}

/// Whether a key is the snake_case form of a name: avatar_url for avatarUrl, but active_i_d for activeID.
bool isSnakeCaseOf(const char* name, QByteArrayView key) {
    const auto* letter = key.begin();
    for (const char* own = name; *own; ++own) {
        const bool isCapital = own != name && *own >= 'A' && *own <= 'Z';
        if (isCapital && (letter == key.end() || *letter++ != '_'))
            return false;
        if (letter == key.end() || *letter++ != (isCapital ? *own - 'A' + 'a' : *own))
            return false;
    }
    return letter == key.end();
}

/// Returns nothing if other text follows the number, or if the number doesn't fit into the type.
template <class Number>
std::optional<Number> numberIn(QByteArrayView written) {
    Number number;
    const auto [end, error] = std::from_chars(written.begin(), written.end(), number);
    return error == std::errc() && end == written.end() ? std::optional(number) : std::nullopt;
}

char lettersOf(char escape) {
    switch (escape) {
    case 'b':
        return '\b';
    case 'f':
        return '\f';
    case 'n':
        return '\n';
    case 'r':
        return '\r';
    case 't':
        return '\t';
    default:
        return escape;
    }
}

QString withoutEscapes(QByteArrayView written) {
    QString text;
    qsizetype at = 0;
    for (auto escape = written.indexOf('\\'); escape >= 0; escape = written.indexOf('\\', at)) {
        text += QString::fromUtf8(written.sliced(at, escape - at));
        if (written[escape + 1] == 'u') {
            // Keep lone surrogates, which come from programs that cut a text within an emoji.
            text += QChar(ushort(written.sliced(escape + 2, 4).toByteArray().toUShort(nullptr, 16)));
            at = escape + 6;
        } else {
            text += QLatin1Char(lettersOf(written[escape + 1]));
            at = escape + 2;
        }
    }
    return text + QString::fromUtf8(written.sliced(at));
}

} // namespace

class JsonDocument::Parser {
public:
    explicit Parser(JsonDocument& document)
        : begin(document.text.constBegin())
        , at(begin)
        , end(document.text.constEnd())
        , nodes(document.nodes) {}

    void parse() {
        readValue(0);
        if (at != end)
            fail("there is more text after its end");
    }

private:
    [[noreturn]] void fail(const char* problem) const {
        throw JsonFailure(
            {}, QStringLiteral("is no JSON: at %1, %2").arg(at - begin).arg(QLatin1String(problem)));
    }

    void skipSpace() {
        while (at != end && (*at == ' ' || *at == '\n' || *at == '\r' || *at == '\t'))
            ++at;
    }
    bool take(char letter) {
        const bool isThere = at != end && *at == letter;
        at += isThere;
        return isThere;
    }

    size_t add(JsonKind kind, const char* start) {
        nodes.push_back({.start = quint32(start - begin),
                         .size = quint32(at - start),
                         .next = quint32(nodes.size() + 1),
                         .kind = kind,
                         .isEscaped = false});
        return nodes.size() - 1;
    }

    /// Reads a value and the space around it.
    void readValue(int depth) {
        skipSpace();
        if (at == end)
            fail("a value is missing");
        switch (*at) {
        case '{':
            readAll(JsonKind::object, '}', depth);
            break;
        case '[':
            readAll(JsonKind::array, ']', depth);
            break;
        case '"':
            readText();
            break;
        case 't':
            readWord("true", JsonKind::yes);
            break;
        case 'f':
            readWord("false", JsonKind::no);
            break;
        case 'n':
            readWord("null", JsonKind::null);
            break;
        default:
            readNumber();
        }
        skipSpace();
    }

    void readAll(JsonKind kind, char last, int depth) {
        if (depth == maxDepth)
            return passAll();
        const auto node = add(kind, at++);
        skipSpace();
        quint32 count = 0;
        while (!take(last)) {
            if (count > 0 && !take(','))
                fail("a comma is missing");
            if (kind == JsonKind::object)
                readKey();
            readValue(depth + 1);
            ++count;
        }
        nodes[node].size = count;
        nodes[node].next = quint32(nodes.size());
    }

    /// Skips a list or an object that is nested too deeply. Anybody can send such data, so only this value is
    /// lost.
    void passAll() {
        const auto* const start = at;
        int open = 0;
        do {
            if (at == end)
                fail("a list or an object has no end");
            if (*at == '"') {
                passText();
                continue;
            }
            open += (*at == '[' || *at == '{') - (*at == ']' || *at == '}');
            ++at;
        } while (open > 0);
        add(unreadable, start);
    }

    void readKey() {
        skipSpace();
        if (at == end || *at != '"')
            fail("a key is missing");
        readText();
        skipSpace();
        if (!take(':'))
            fail("a colon is missing");
    }

    void readText() {
        const auto* const start = at + 1;
        const bool isEscaped = passText();
        const auto node = add(JsonKind::text, start);
        --nodes[node].size;
        nodes[node].isEscaped = isEscaped;
    }

    /// Skips a text, and returns whether it contains escapes.
    bool passText() {
        ++at;
        bool isEscaped = false;
        for (; at != end && *at != '"'; ++at) {
            if (uchar(*at) < ' ')
                fail("a text contains a control character");
            if (*at == '\\') {
                isEscaped = true;
                skipEscape();
            }
        }
        if (!take('"'))
            fail("a text has no end");
        return isEscaped;
    }

    /// Moves to the last character of the escape.
    void skipEscape() {
        if (++at == end || !strchr("\"\\/bfnrtu", *at) || *at == '\0')
            fail("an escape is unknown");
        if (*at != 'u')
            return;
        for (int digit = 0; digit < 4; ++digit)
            if (++at == end || !isxdigit(uchar(*at)))
                fail("an escape has too few digits");
    }

    void readWord(std::string_view word, JsonKind kind) {
        if (!std::string_view(at, size_t(end - at)).starts_with(word))
            fail("a word is unknown");
        at += word.size();
        add(kind, at);
    }

    void readNumber() {
        const auto* const start = at;
        take('-');
        if (!take('0'))
            skipDigits();
        if (take('.'))
            skipDigits();
        if (take('e') || take('E')) {
            if (!take('+'))
                take('-');
            skipDigits();
        }
        // Only check long numbers and those with an exponent, because all others fit into a double.
        const QByteArrayView written(start, at);
        if ((written.size() > 300 || written.contains('e') || written.contains('E')) &&
            !numberIn<double>(written))
            fail("a number is too large or too small");
        add(JsonKind::number, start);
    }
    void skipDigits() {
        if (at == end || !isDigit(*at))
            fail("a value is unknown");
        while (at != end && isDigit(*at))
            ++at;
    }

    const char* const begin;
    const char* at;
    const char* const end;
    std::vector<Node>& nodes;
};

JsonDocument::JsonDocument(QByteArray written)
    : text(std::move(written)) {
    if (text.size() >= std::numeric_limits<quint32>::max())
        throw JsonFailure({}, QStringLiteral("is too long"));
    if (!QUtf8StringView(text).isValidUtf8())
        throw JsonFailure({}, QStringLiteral("is no JSON: it is no UTF-8"));
    nodes.reserve(size_t(text.size() / 16));
    Parser(*this).parse();
    if (nodes.size() > longDocument)
        made.resize(maxCachedTexts);
}

QString JsonDocument::textOf(const Node& node) const {
    const auto text = written(node);
    if (node.isEscaped)
        return withoutEscapes(text);
    if (made.empty() || text.isEmpty() || text.size() > maxCachedLength)
        return QString::fromUtf8(text);
    auto& known = made[qHash(text) % made.size()];
    if (known.written != text)
        known = {text, QString::fromUtf8(text)};
    return known.text;
}

bool JsonValue::is(JsonKind kind) const {
    return document && document->nodes[place].kind == kind;
}

std::optional<bool> JsonValue::boolean() const {
    return is(JsonKind::yes) || is(JsonKind::no) ? std::optional(is(JsonKind::yes)) : std::nullopt;
}

std::optional<qint64> JsonValue::integer() const {
    if (!is(JsonKind::number))
        return std::nullopt;
    if (const auto whole = numberIn<qint64>(document->written(document->nodes[place])))
        return whole;
    const auto real = number();
    const bool fits = real && std::trunc(*real) == *real && std::abs(*real) < 0x1p63;
    return fits ? std::optional(qint64(*real)) : std::nullopt;
}

std::optional<double> JsonValue::number() const {
    if (!is(JsonKind::number))
        return std::nullopt;
    return numberIn<double>(document->written(document->nodes[place]));
}

std::optional<QString> JsonValue::text() const {
    if (!is(JsonKind::text))
        return std::nullopt;
    return document->textOf(document->nodes[place]);
}

JsonValue::Iterator JsonValue::begin() const {
    const quint32 keys = isObject();
    return {document, isObject() || isArray() ? place + 1 + keys : end().place, keys};
}

JsonValue::Iterator JsonValue::end() const {
    const quint32 keys = isObject();
    return {document, document ? document->nodes[place].next + keys : 0, keys};
}

JsonValue::Iterator& JsonValue::Iterator::operator++() {
    place = document->nodes[place].next + keys;
    return *this;
}

qsizetype JsonValue::size() const {
    return isObject() || isArray() ? document->nodes[place].size : 0;
}

QString JsonValue::key() const {
    return document->textOf(document->nodes[place - 1]);
}

JsonValue JsonValue::find(const char* name, bool snakeCase) const {
    JsonValue found;
    JsonValue converted;
    const auto& nodes = document->nodes;
    for (auto key = place + 1; key != nodes[place].next; key = nodes[key + 1].next) {
        const auto written = document->written(nodes[key]);
        if (nodes[key].isEscaped) {
            const auto own = document->textOf(nodes[key]).toUtf8();
            if (own == name)
                found = {document, key + 1};
            else if (snakeCase && isSnakeCaseOf(name, own))
                converted = {document, key + 1};
        } else if (!written.isEmpty() && written.front() == *name) {
            if (snakeCase && isSnakeCaseOf(name, written))
                converted = {document, key + 1};
            else if (written == name)
                found = {document, key + 1};
        }
    }
    return converted.document ? converted : found;
}

QJsonValue JsonValue::copy() const {
    if (isUndefined())
        return QJsonValue::Undefined;
    if (isArray()) {
        QJsonArray list;
        for (const auto element : *this)
            list.append(element.copy());
        return list;
    }
    if (isObject()) {
        QJsonObject object;
        for (const auto value : *this)
            object.insert(value.key(), value.copy());
        return object;
    }
    if (const auto truth = boolean())
        return *truth;
    if (const auto string = text())
        return *string;
    if (isNull() || is(unreadable))
        return QJsonValue::Null;
    const auto whole = numberIn<qint64>(document->written(document->nodes[place]));
    return whole ? QJsonValue(*whole) : QJsonValue(*number());
}
