#include "Json.h"

#include "Dates.h"

#include <QCoreApplication>
#include <QJsonDocument>
#include <QVarLengthArray>

namespace {

/// The snake_case key that becomes this camelCase name: avatar_url for avatarUrl, but active_i_d for
/// activeID.
QVarLengthArray<char, 64> keyFor(const char* name) {
    QVarLengthArray<char, 64> key;
    for (const char* letter = name; *letter; ++letter) {
        const bool capital = *letter >= 'A' && *letter <= 'Z';
        if (capital && letter != name)
            key.append('_');
        key.append(capital && letter != name ? char(*letter - 'A' + 'a') : *letter);
    }
    return key;
}

/// Capitals in a row are one word: active_id for activeID.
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

bool isContainer(const QByteArray& text) {
    for (const char letter : text)
        if (!isspace(static_cast<unsigned char>(letter)))
            return letter == '{' || letter == '[';
    return false;
}

QJsonDocument parseDocument(const QByteArray& text) {
    QJsonParseError error;
    const auto document = QJsonDocument::fromJson(text, &error);
    if (error.error != QJsonParseError::NoError)
        throw JsonFailure({}, QStringLiteral("is no JSON: %1").arg(error.errorString()));
    return document;
}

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
    if (isContainer(text)) {
        const auto document = parseDocument(text);
        return document.isArray() ? QJsonValue(document.array()) : QJsonValue(document.object());
    }
    // The parser takes lists and objects only.
    const auto list = parseDocument('[' + text + ']').array();
    if (list.size() != 1)
        throw JsonFailure({}, QStringLiteral("is no JSON"));
    return list.first();
}

QByteArray compactJson(const QJsonValue& value) {
    if (value.isObject())
        return QJsonDocument(value.toObject()).toJson(QJsonDocument::Compact);
    if (value.isArray())
        return QJsonDocument(value.toArray()).toJson(QJsonDocument::Compact);
    return QJsonDocument(QJsonArray{value}).toJson(QJsonDocument::Compact).chopped(1).sliced(1);
}

JsonReader::JsonReader(const QJsonValue& value, Keys keys)
    : object(value.toObject())
    , keys(keys) {
    if (!value.isObject())
        detail::failJson("an object");
}

QJsonValue JsonReader::value(const char* name) const {
    if (keys == Keys::snakeCase) {
        const auto key = keyFor(name);
        const auto found = object.constFind(QLatin1String(key.data(), key.size()));
        if (found != object.constEnd())
            return *found;
    }
    return object.value(QLatin1String(name));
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

qint64 readInteger(const QJsonValue& value) {
    const auto number = value.toInteger(0);
    if (number == 0 && value.toInteger(1) == 1)
        failJson("an integer");
    return number;
}

void readScalar(const QJsonValue& value, bool& result) {
    if (!value.isBool())
        failJson("true or false");
    result = value.toBool();
}

void readScalar(const QJsonValue& value, double& result) {
    if (!value.isDouble())
        failJson("a number");
    result = value.toDouble();
}

void readScalar(const QJsonValue& value, QString& result) {
    if (!value.isString())
        failJson("a text");
    result = value.toString();
}

void readScalar(const QJsonValue& value, QUuid& result) {
    result = QUuid::fromString(value.toString());
    if (result.isNull() && value.toString() != QUuid().toString(QUuid::WithoutBraces))
        failJson("a UUID");
}

void readScalar(const QJsonValue& value, QUrl& result) {
    result = QUrl(value.toString());
    if (!result.isValid())
        failJson("a URL");
}

void readScalar(const QJsonValue& value, QDateTime& result) {
    if (value.isDouble()) {
        result = referenceDate.addMSecs(qRound64(value.toDouble() * 1000));
    } else if (const auto date = dateFromIso(value.toString())) {
        result = *date;
    } else {
        failJson("a date");
    }
}

void readScalar(const QJsonValue& value, QByteArray& result) {
    const auto decoded =
        QByteArray::fromBase64Encoding(value.toString().toUtf8(), QByteArray::AbortOnBase64DecodingErrors);
    if (!value.isString() || !decoded)
        failJson("data in Base64");
    result = *decoded;
}

void readScalar(const QJsonValue& value, QJsonValue& result) {
    result = value;
}

void readScalar(const QJsonValue& value, QJsonObject& result) {
    if (!value.isObject())
        failJson("an object");
    result = value.toObject();
}

void readScalar(const QJsonValue& value, QJsonArray& result) {
    if (!value.isArray())
        failJson("a list");
    result = value.toArray();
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
