#include "VaultKind.h"

#include "Translated.h"

#include <algorithm>

namespace {

struct FieldDescription {
    const char* id;
    const char* label;
    bool required = false;
    bool secret = false;
};

struct KindDescription {
    VaultKind kind;
    const char* title;
    const char* icon;
    VaultCategory category;
    std::vector<FieldDescription> fields;
};

struct CategoryDescription {
    VaultCategory category;
    const char* title;
    const char* icon;
};

const KindDescription& descriptionOf(VaultKind kind) {
    static const std::vector<KindDescription> all{
        {VaultKind::phone,
         QT_TRANSLATE_NOOP("Vyn", "Phone number"),
         "phone",
         VaultCategory::personal,
         {{.id = "number", .label = QT_TRANSLATE_NOOP("Vyn", "Phone number"), .required = true}}},
        {VaultKind::address,
         QT_TRANSLATE_NOOP("Vyn", "Address"),
         "house",
         VaultCategory::personal,
         {{.id = "line1", .label = QT_TRANSLATE_NOOP("Vyn", "Street address"), .required = true},
          {.id = "line2", .label = QT_TRANSLATE_NOOP("Vyn", "Apartment or unit")},
          {.id = "city", .label = QT_TRANSLATE_NOOP("Vyn", "City"), .required = true},
          {.id = "state", .label = QT_TRANSLATE_NOOP("Vyn", "State or region")},
          {.id = "zip", .label = QT_TRANSLATE_NOOP("Vyn", "Postal code")},
          {.id = "country", .label = QT_TRANSLATE_NOOP("Vyn", "Country"), .required = true}}},
        {VaultKind::healthInsurance,
         QT_TRANSLATE_NOOP("Vyn", "Health insurance"),
         "cross.case",
         VaultCategory::personal,
         {{.id = "company", .label = QT_TRANSLATE_NOOP("Vyn", "Insurance company"), .required = true},
          {.id = "plan", .label = QT_TRANSLATE_NOOP("Vyn", "Plan")},
          {.id = "member_id",
           .label = QT_TRANSLATE_NOOP("Vyn", "Member ID"),
           .required = true,
           .secret = true},
          {.id = "group_number", .label = QT_TRANSLATE_NOOP("Vyn", "Group number"), .secret = true}}},
        {VaultKind::card,
         QT_TRANSLATE_NOOP("Vyn", "Payment card"),
         "creditcard",
         VaultCategory::cards,
         {{.id = "cardholder_name", .label = QT_TRANSLATE_NOOP("Vyn", "Name on card")},
          {.id = "number",
           .label = QT_TRANSLATE_NOOP("Vyn", "Card number"),
           .required = true,
           .secret = true},
          {.id = "expiry", .label = QT_TRANSLATE_NOOP("Vyn", "Expiration (MM/YY)"), .required = true},
          {.id = "security_code", .label = QT_TRANSLATE_NOOP("Vyn", "Security code"), .secret = true},
          {.id = "billing_zip", .label = QT_TRANSLATE_NOOP("Vyn", "Billing ZIP code")}}},
        {VaultKind::login,
         QT_TRANSLATE_NOOP("Vyn", "Login"),
         "key",
         VaultCategory::logins,
         {{.id = "username", .label = QT_TRANSLATE_NOOP("Vyn", "Username or email"), .required = true},
          {.id = "password", .label = QT_TRANSLATE_NOOP("Vyn", "Password"), .required = true, .secret = true},
          {.id = "websites", .label = QT_TRANSLATE_NOOP("Vyn", "Websites, one per line")},
          {.id = "authenticator_key",
           .label = QT_TRANSLATE_NOOP("Vyn", "Authenticator key"),
           .secret = true}}}};
    return *std::ranges::find(all, kind, &KindDescription::kind);
}

const CategoryDescription& descriptionOf(VaultCategory category) {
    static const std::array all{
        CategoryDescription{VaultCategory::all, QT_TRANSLATE_NOOP("Vyn", "All items"), "square.grid.2x2"},
        CategoryDescription{VaultCategory::personal, QT_TRANSLATE_NOOP("Vyn", "Personal"),
                            "person.crop.circle"},
        CategoryDescription{VaultCategory::cards, QT_TRANSLATE_NOOP("Vyn", "Payments"), "creditcard"},
        CategoryDescription{VaultCategory::logins, QT_TRANSLATE_NOOP("Vyn", "Logins"), "key"}};
    return *std::ranges::find(all, category, &CategoryDescription::category);
}

} // namespace

QString vaultTitle(VaultKind kind) {
    return translated(descriptionOf(kind).title);
}

QString vaultIcon(VaultKind kind) {
    return descriptionOf(kind).icon;
}

VaultCategory vaultCategory(VaultKind kind) {
    return descriptionOf(kind).category;
}

std::vector<VaultField> vaultFields(VaultKind kind) {
    std::vector<VaultField> fields;
    for (const auto& field : descriptionOf(kind).fields)
        fields.push_back({.id = field.id,
                          .label = translated(field.label),
                          .required = field.required,
                          .secret = field.secret});
    return fields;
}

QString vaultTitle(VaultCategory category) {
    return translated(descriptionOf(category).title);
}

QString vaultIcon(VaultCategory category) {
    return descriptionOf(category).icon;
}
