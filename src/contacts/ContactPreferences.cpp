#include "ContactPreferences.h"

#include "APIRequest.h"
#include "Translated.h"

QString titleOf(ContactSetting setting) {
    switch (setting) {
    case ContactSetting::starred:
        return translated("Starred");
    case ContactSetting::messagesOnly:
        return translated("Messages only");
    case ContactSetting::hideMyPosts:
        return translated("Hide my posts");
    case ContactSetting::hideTheirPosts:
        return translated("Hide their posts");
    }
    return {};
}

QString titleOf(ContactSharingLevel level) {
    switch (level) {
    case ContactSharingLevel::basics:
        return translated("Basics");
    case ContactSharingLevel::personal:
        return translated("Personal");
    case ContactSharingLevel::sensitive:
        return translated("Sensitive");
    }
    return {};
}

QString detailOf(ContactSharingLevel level) {
    switch (level) {
    case ContactSharingLevel::basics:
        return translated("Public information, including your profile");
    case ContactSharingLevel::personal:
        return translated("Also interests, plans and availability");
    case ContactSharingLevel::sensitive:
        return translated("Also health, finances and precise location");
    }
    return {};
}

bool ContactPreferences::operator[](ContactSetting setting) const {
    switch (setting) {
    case ContactSetting::starred:
        return starred;
    case ContactSetting::messagesOnly:
        return messagesOnly;
    case ContactSetting::hideMyPosts:
        return hideMyPosts;
    case ContactSetting::hideTheirPosts:
        return hideTheirPosts;
    }
    return false;
}

std::map<QString, ContactPreferences> ContactPreferencesPage::editable(const QString& account) const {
    std::map<QString, ContactPreferences> editable;
    for (const auto& row : rows)
        if (row.accountUserId == account && row.isContact && row.canEdit && row.otherAccount.isAvailable())
            editable.insert_or_assign(row.otherAccount.userId, row.preferences);
    return editable;
}

APIRequest ContactEdit::request(const QString& account, const QString& other) const {
    return APIRequest("/permissions/accounts/" + pathSegment(account) + "/settings/" + pathSegment(other),
                      HTTPMethod::patch)
        .json({{"kind", level ? "sharing_level" : textOf(setting)},
               {"value", level ? QJsonValue(textOf(*level)) : QJsonValue(on)}});
}

bool ContactEdit::changes(const ContactPreferences& preferences) const {
    return level ? *level != preferences.sharingLevel : on != preferences[setting];
}
