#pragma once

#include "Json.h"

/// The kinds of records in the vault.
enum class VaultKind { phone, address, healthInsurance, card, login };
BOOST_DESCRIBE_ENUM(VaultKind, phone, address, healthInsurance, card, login)
template <>
inline constexpr auto jsonNames<VaultKind> =
    std::to_array<JsonName>({{"healthInsurance", "health_insurance"}});

/// The categories by which the list of records can be filtered.
enum class VaultCategory { all, personal, cards, logins };

// In the order in which they are offered
inline constexpr std::array vaultKinds{VaultKind::phone, VaultKind::address, VaultKind::healthInsurance,
                                       VaultKind::card, VaultKind::login};
inline constexpr std::array vaultCategories{VaultCategory::all, VaultCategory::personal, VaultCategory::cards,
                                            VaultCategory::logins};

/// A field in the form for a kind of record.
struct VaultField {
    QString id;
    QString label;
    bool required = false;
    bool secret = false;
};

QString vaultTitle(VaultKind kind);
QString vaultIcon(VaultKind kind);
VaultCategory vaultCategory(VaultKind kind);
/// In the order of the form.
std::vector<VaultField> vaultFields(VaultKind kind);

QString vaultTitle(VaultCategory category);
QString vaultIcon(VaultCategory category);
