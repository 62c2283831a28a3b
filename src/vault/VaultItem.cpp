#include "VaultItem.h"

VaultItem::Value JsonCodec<VaultItem::Value>::read(const JsonValue& value, Keys keys) {
    return {value.isArray() ? fromJson<QStringList>(value, keys).join('\n') : fromJson<QString>(value, keys)};
}

QString VaultItem::summary() const {
    const auto shown = [this](const char* field) {
        const auto known = fields.find(field);
        return known == fields.end() ? vaultTitle(kind) : known->second.text;
    };
    switch (kind) {
    case VaultKind::address:
        return shown("city");
    case VaultKind::healthInsurance:
        return shown("company");
    case VaultKind::login:
        return shown("username");
    case VaultKind::phone:
    case VaultKind::card:
        break;
    }
    const auto number = fields.find("number");
    if (number == fields.end() || number->second.text.size() < 5)
        return vaultTitle(kind);
    return QStringLiteral("•••• ") + number->second.text.right(4);
}
