#include "PrivateContactDetails.h"

#include <QCoreApplication>
#include <algorithm>

namespace {

QStringList trimmed(const QStringList& entries) {
    QStringList kept;
    for (const auto& entry : entries)
        if (const auto text = entry.trimmed(); !text.isEmpty())
            kept.append(text);
    return kept;
}

std::optional<QString> unlessEmpty(const QString& text) {
    return text.isEmpty() ? std::nullopt : std::optional(text);
}

bool isLonger(const QString& text, int maximum) {
    return text.toUcs4().size() > maximum;
}

bool hasLonger(const QStringList& entries, int maximum) {
    return std::ranges::any_of(entries, [maximum](const QString& entry) { return isLonger(entry, maximum); });
}

} // namespace

PrivateContactDetails PrivateContactDetails::cleaned() const {
    return {.nickname = unlessEmpty(nickname.value_or(QString()).trimmed()),
            .phoneNumbers = trimmed(phoneNumbers),
            .tags = trimmed(tags),
            .notes = unlessEmpty(notes.value_or(QString())),
            .photoMediaIds = photoMediaIds};
}

std::optional<QString> PrivateContactDetails::validation() const {
    const auto message = [](const char* text) {
        return QCoreApplication::translate("PrivateContactDetails", text);
    };
    const auto written = cleaned();
    if (isLonger(written.nickname.value_or(QString()), 100))
        return message("Use up to 100 characters for the nickname.");
    if (hasLonger(written.phoneNumbers, 50))
        return message("Use up to 50 characters per phone number.");
    if (hasLonger(written.tags, 100))
        return message("Use up to 100 characters per tag.");
    if (isLonger(written.notes.value_or(QString()), 10000))
        return message("Use up to 10,000 characters for private text.");
    return std::nullopt;
}

QJsonObject PrivateContactDetails::changes(const PrivateContactDetails& original,
                                           const QSet<QString>& retry) const {
    const auto written = cleaned();
    QJsonObject changes;
    const auto add = [&](const char* key, const auto& value, const auto& before, const QJsonValue& sent) {
        if (value != before || retry.contains(key))
            changes[key] = sent;
    };
    const auto textOrNull = [](const std::optional<QString>& text) {
        return text ? QJsonValue(*text) : QJsonValue();
    };
    QJsonArray photos;
    for (const auto& photo : written.photoMediaIds)
        photos.append(photo.toString(QUuid::WithoutBraces));
    add("nickname", written.nickname, original.nickname, textOrNull(written.nickname));
    add("phone_numbers", written.phoneNumbers, original.phoneNumbers,
        QJsonArray::fromStringList(written.phoneNumbers));
    add("tags", written.tags, original.tags, QJsonArray::fromStringList(written.tags));
    add("notes", written.notes, original.notes, textOrNull(written.notes));
    add("photo_media_ids", written.photoMediaIds, original.photoMediaIds, photos);
    return changes;
}
