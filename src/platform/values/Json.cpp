#include "Json.h"

#include "Dates.h"

#include <QCoreApplication>
#include <QJsonDocument>

namespace {

/// Capitals in a row are one word: activeID becomes active_id.
QString snakeCase(const QString& name) {
    QString key;
    for (qsizetype at = 0; at < name.size(); ++at) {
        const bool begins = at > 0 && name[at].isUpper() &&
                            (!name[at - 1].isUpper() || (at + 1 < name.size() && name[at + 1].isLower()));
        if (begins && name[at - 1] != '_')
            key.append('_');
        key.append(name[at].toLower());
    }
    return key;
}

constexpr char16_t firstMark = 0x0300;
/// The maximum number of marks on one letter, enough for Tibetan and Burmese. They are drawn above each
/// other, so any more could cover other people's messages.
constexpr int maxMarks = 8;

const QDateTime referenceDate(QDate(2001, 1, 1), QTime(0, 0), Qt::UTC);

} // namespace

QString JsonFailure::description() const {
    return QCoreApplication::translate("JsonFailure",
                                       "The data couldn’t be read because it isn’t in the correct format.");
}

void JsonFailure::addOuter(const QString& step) {
    const bool joined = path.isEmpty() || path.startsWith('[');
    path = step + (joined ? QString() : QStringLiteral(".")) + path;
}

QJsonValue parseJson(const QByteArray& text) {
    return JsonDocument(text).root().copy();
}

QByteArray compactJson(const QJsonValue& value) {
    if (value.isObject())
        return QJsonDocument(value.toObject()).toJson(QJsonDocument::Compact);
    if (value.isArray())
        return QJsonDocument(value.toArray()).toJson(QJsonDocument::Compact);
    return QJsonDocument(QJsonArray{value}).toJson(QJsonDocument::Compact).chopped(1).sliced(1);
}

JsonReader::JsonReader(const JsonValue& value, Keys keys)
    : object(value)
    , keys(keys) {
    if (!value.isObject())
        detail::failJson("an object");
}

JsonValue JsonReader::value(const char* name) const {
    return object.find(name, keys == Keys::snakeCase);
}

bool JsonReader::has(const char* name) const {
    const auto found = value(name);
    return !found.isUndefined() && !found.isNull();
}

void JsonWriter::insert(const char* name, const QJsonValue& value) {
    const auto own = QString::fromUtf8(name);
    object.insert(keys == Keys::snakeCase ? snakeCase(own) : own, value);
}

namespace detail {

void failJson(const char* expected) {
    throw JsonFailure({}, QStringLiteral("is not %1").arg(QLatin1String(expected)));
}

template <class T>
static T valueOr(std::optional<T> value, const char* expected) {
    if (!value)
        failJson(expected);
    return *std::move(value);
}

qint64 readInteger(const JsonValue& value) {
    return valueOr(value.integer(), "an integer");
}

void readScalar(const JsonValue& value, bool& result) {
    result = valueOr(value.boolean(), "true or false");
}

void readScalar(const JsonValue& value, double& result) {
    result = valueOr(value.number(), "a number");
}

void readScalar(const JsonValue& value, QString& result) {
    result = valueOr(value.text(), "a text");
    // The program uses these noncharacters of Unicode itself, and they mean nothing in texts from others.
    const auto isOurs = [](QChar letter) { return char16_t(letter.unicode() - 0xfdd0) < 0x20; };
    // Checking all characters is faster than stopping at the first match.
    bool found = false, mayHaveMarks = false;
    for (const QChar letter : std::as_const(result)) {
        found |= isOurs(letter);
        mayHaveMarks |= letter.unicode() >= firstMark;
    }
    if (found)
        result.removeIf(isOurs);
    int marks = 0;
    if (mayHaveMarks)
        result.removeIf([&marks](QChar letter) {
            marks = letter.isMark() ? marks + 1 : 0;
            return marks > maxMarks;
        });
}

void readScalar(const JsonValue& value, QUuid& result) {
    const auto text = value.text();
    result = QUuid::fromString(text.value_or(QString()));
    if (result.isNull() && text != QUuid().toString(QUuid::WithoutBraces))
        failJson("a UUID");
}

void readScalar(const JsonValue& value, QUrl& result) {
    result = QUrl(value.text().value_or(QString()));
    if (!result.isValid())
        failJson("a URL");
}

void readScalar(const JsonValue& value, QDateTime& result) {
    const auto seconds = value.number();
    result = seconds ? referenceDate.addMSecs(qRound64(*seconds * 1000))
                     : valueOr(dateFromIso(value.text().value_or(QString())), "a date");
}

void readScalar(const JsonValue& value, QByteArray& result) {
    const auto text = valueOr(value.text(), "data in Base64").toUtf8();
    const auto decoded = QByteArray::fromBase64Encoding(text, QByteArray::AbortOnBase64DecodingErrors);
    if (!decoded)
        failJson("data in Base64");
    result = *decoded;
}

void readScalar(const JsonValue& value, QJsonValue& result) {
    result = value.copy();
}

void readScalar(const JsonValue& value, QJsonObject& result) {
    if (!value.isObject())
        failJson("an object");
    result = value.copy().toObject();
}

void readScalar(const JsonValue& value, QJsonArray& result) {
    if (!value.isArray())
        failJson("a list");
    result = value.copy().toArray();
}

QJsonValue writeScalar(const QUuid& value) {
    return value.toString(QUuid::WithoutBraces).toUpper();
}

QJsonValue writeScalar(const QUrl& value) {
    return value.toString(QUrl::FullyEncoded);
}

QJsonValue writeScalar(const QDateTime& value) {
    return double(referenceDate.msecsTo(value)) / 1000;
}

QJsonValue writeScalar(const QByteArray& value) {
    return QString::fromLatin1(value.toBase64());
}

} // namespace detail
