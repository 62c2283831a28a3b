#include "VaultDraft.h"

#include "APIRequest.h"
#include "Characters.h"
#include "NetworkError.h"
#include "Translated.h"

#include <QRegularExpression>
#include <algorithm>

namespace {

constexpr int maxNameLength = 120;
constexpr int minNumberLength = 5;

bool isOfDigits(const QString& text) {
    return std::ranges::all_of(text, [](QChar letter) { return letter >= u'0' && letter <= u'9'; });
}

bool isExpiry(const QStringList& parts) {
    const auto isPart = [](const QString& part) { return part.size() == 2 && isOfDigits(part); };
    return parts.size() == 2 && std::ranges::all_of(parts, isPart) && parts[0].toInt() >= 1 &&
           parts[0].toInt() <= 12;
}

QJsonArray linesOf(const QString& text) {
    static const QRegularExpression lineEnd("[\\n-\\r\\x{85}\\x{2028}\\x{2029}]");
    QJsonArray lines;
    for (const auto& line : text.split(lineEnd))
        if (const auto written = line.trimmed(); !written.isEmpty())
            lines.append(written);
    return lines;
}

std::map<QString, QString> written(std::map<QString, QString> values) {
    std::erase_if(values, [](const auto& value) { return value.second.isEmpty(); });
    return values;
}

} // namespace

VaultDraft::VaultDraft(VaultKind kind)
    : kind(kind) {}

VaultDraft::VaultDraft(const VaultItem& item)
    : id(item.id)
    , kind(item.kind)
    , title(item.title)
    , details(item.details.value_or(QString())) {
    for (const auto& [field, value] : item.fields)
        values[field] = value.text;
    if (values.contains("expiry_month") && values.contains("expiry_year"))
        values["expiry"] = values["expiry_month"] + '/' + values["expiry_year"];
}

QString VaultDraft::value(const QString& field) const {
    const auto known = values.find(field);
    return known == values.end() ? QString() : known->second;
}

QString VaultDraft::number() const {
    auto number = typedNumber(text("number"));
    number.removeIf([](QChar letter) { return letter.isSpace() || letter == u'-'; });
    return number;
}

bool VaultDraft::differsFrom(const VaultDraft& other) const {
    return title != other.title || details != other.details || written(values) != written(other.values);
}

bool VaultDraft::isSavedIn(const VaultItem& item) const {
    return item.kind == kind && VaultDraft(item).request().body == request().body;
}

QString VaultDraft::validation() const {
    if (name().isEmpty() || characterCount(name()) > maxNameLength)
        return translated(QT_TRANSLATE_NOOP("Vyn", "Enter a nickname of up to 120 characters."));
    for (const auto& field : vaultFields(kind))
        if (field.required && text(field.id).isEmpty())
            return translated(QT_TRANSLATE_NOOP("Vyn", "Enter %1.")).arg(field.label.toLower());
    if (kind != VaultKind::card)
        return {};
    if (number().size() < minNumberLength || !isOfDigits(number()))
        return translated(QT_TRANSLATE_NOOP("Vyn", "Check the card number."));
    if (!isExpiry(expiry()))
        return translated(QT_TRANSLATE_NOOP("Vyn", "Use MM/YY for the expiration date."));
    return {};
}

APIRequest VaultDraft::request() const {
    if (!validation().isEmpty())
        throw NetworkError(NetworkError::Kind::invalidResponse);
    QJsonObject fields;
    for (const auto& field : vaultFields(kind)) {
        if (field.id == u"expiry") {
            fields["expiry_month"] = expiry()[0];
            fields["expiry_year"] = expiry()[1];
        } else if (field.id == u"number" && kind == VaultKind::card) {
            fields["number"] = number();
        } else if (field.id == u"security_code" && !text(field.id).isEmpty()) {
            fields["security_code"] = typedNumber(value(field.id));
        } else if (field.id == u"websites") {
            fields["websites"] = linesOf(text("websites"));
        } else if (!text(field.id).isEmpty()) {
            // Spaces may be part of a password.
            fields[field.id] = field.secret ? value(field.id) : text(field.id);
        }
    }
    QJsonObject body{{"kind", textOf(kind)}, {"title", name()}, {"fields", fields}};
    if (!details.isEmpty())
        body["notes"] = details;
    return (id ? APIRequest("/vault-items/" + *id, HTTPMethod::put)
               : APIRequest("/vault-items", HTTPMethod::post))
        .json(body);
}
