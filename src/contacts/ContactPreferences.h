#pragma once

#include "Json.h"

#include <map>

struct APIRequest;

/// The switches in a contact's permissions, in the order in which they are shown.
enum class ContactSetting { starred, messagesOnly, hideMyPosts, hideTheirPosts };
BOOST_DESCRIBE_ENUM(ContactSetting, starred, messagesOnly, hideMyPosts, hideTheirPosts)
template <>
inline constexpr auto jsonNames<ContactSetting> =
    std::to_array<JsonName>({{"messagesOnly", "messages_only"},
                             {"hideMyPosts", "hide_my_posts"},
                             {"hideTheirPosts", "hide_their_posts"}});
inline constexpr auto contactSettings =
    std::to_array({ContactSetting::starred, ContactSetting::messagesOnly, ContactSetting::hideMyPosts,
                   ContactSetting::hideTheirPosts});
QString titleOf(ContactSetting setting);

/// How much the user's agent may tell a contact, from the least to the most.
enum class ContactSharingLevel { basics, personal, sensitive };
BOOST_DESCRIBE_ENUM(ContactSharingLevel, basics, personal, sensitive)
inline constexpr auto contactSharingLevels = std::to_array(
    {ContactSharingLevel::basics, ContactSharingLevel::personal, ContactSharingLevel::sensitive});
QString titleOf(ContactSharingLevel level);
QString detailOf(ContactSharingLevel level);

/// The permissions that an account has set for a contact.
struct ContactPreferences {
    ContactSharingLevel sharingLevel;
    bool starred;
    bool messagesOnly;
    bool hideMyPosts;
    bool hideTheirPosts;

    bool operator[](ContactSetting setting) const;
    bool operator==(const ContactPreferences&) const = default;
};
BOOST_DESCRIBE_STRUCT(ContactPreferences, (),
                      (sharingLevel, starred, messagesOnly, hideMyPosts, hideTheirPosts))

/// The permissions that an account has set for others, as the service returns them.
struct ContactPreferencesPage {
    struct Row {
        struct Peer {
            QString userId;
            std::optional<QString> kind;
            std::optional<QString> creatorUserId;
            std::optional<QString> creatorDisplayName;
            std::optional<QString> creatorUsername;
            std::optional<bool> available;
            std::optional<QString> displayName;
            std::optional<QString> username;
            std::optional<QString> avatarUrl;

            bool isAvailable() const { return available.value_or(true); }
            bool operator==(const Peer&) const = default;
            BOOST_DESCRIBE_CLASS(Peer, (),
                                 (userId, kind, creatorUserId, creatorDisplayName, creatorUsername, available,
                                  displayName, username, avatarUrl),
                                 (), ())
        };

        QString accountUserId;
        Peer otherAccount;
        bool isContact;
        std::optional<bool> blockedByAccount;
        bool canEdit;
        /// In the JSON, these fields are not nested, but next to the others.
        ContactPreferences preferences;

        bool operator==(const Row&) const = default;
        BOOST_DESCRIBE_CLASS(Row, (), (accountUserId, otherAccount, isContact, blockedByAccount, canEdit), (),
                             ())
    };

    std::optional<Row::Peer> account;
    std::vector<Row> rows;
    std::optional<std::vector<Row>> candidates;

    /// Returns the permissions that this account can change, by the ids of its contacts.
    std::map<QString, ContactPreferences> editable(const QString& account) const;
    bool operator==(const ContactPreferencesPage&) const = default;
};
BOOST_DESCRIBE_STRUCT(ContactPreferencesPage, (), (account, rows, candidates))

template <>
struct JsonCodec<ContactPreferencesPage::Row> {
    static ContactPreferencesPage::Row read(const JsonValue& value, Keys keys) {
        auto row = readRecord<ContactPreferencesPage::Row>(value, keys);
        row.preferences = readRecord<ContactPreferences>(value, keys);
        return row;
    }
};

/// A change to the permissions of a contact: another level, or a switch with its new state.
struct ContactEdit {
    ContactEdit(ContactSharingLevel level)
        : level(level) {}
    ContactEdit(ContactSetting setting, bool on)
        : setting(setting)
        , on(on) {}

    /// The service responds with the new `ContactPreferences`.
    APIRequest request(const QString& account, const QString& other) const;
    /// Returns whether the edit makes a difference.
    bool changes(const ContactPreferences& preferences) const;

    std::optional<ContactSharingLevel> level;
    ContactSetting setting = ContactSetting::starred;
    bool on = false;
};
