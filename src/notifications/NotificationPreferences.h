#pragma once

#include "Json.h"
#include "Log.h"
#include "Observed.h"
#include "Session.h"
#include "SharedPromise.h"

#include <QtQml/qqmlregistration.h>

struct Chat;
struct ChatMessage;

/// The account's settings for notifications, which apply to all its devices.
class NotificationPreferences : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes from the session.")
public:
    /// In the order in which they are shown.
    enum class Choice { mute, chats, likes, comments, mentions };
    Q_ENUM(Choice)

    struct AccountSettings {
        bool muteAll;
        bool showPreview;
        bool soundEnabled;

        bool operator==(const AccountSettings&) const = default;
        BOOST_DESCRIBE_CLASS(AccountSettings, (), (muteAll, showPreview, soundEnabled), (), ())
    };
    struct Categories {
        /// Whether notifications are on, by category and channel. Missing entries are on.
        std::map<QString, std::map<QString, bool>> preferences;

        bool operator==(const Categories&) const = default;
        BOOST_DESCRIBE_CLASS(Categories, (), (preferences), (), ())
    };
    struct Values {
        AccountSettings account;
        Categories categories;

        bool operator==(const Values&) const = default;

        bool allows(const QString& category) const;
        /// Returns whether `reader` wants a notification for a new message in this chat.
        bool allows(const Chat& chat, const QString& reader, const ChatMessage* message = nullptr) const;
        /// Returns whether messages that mention the user are treated differently.
        bool distinguishesMentions() const;
        bool enabled(Choice choice) const;
    };

    /// The settings are being loaded.
    DERIVED(bool, loading)
    /// The last load or change has failed.
    DERIVED(bool, failed)

public:
    using SessionPart::SessionPart;
    void end() override;

    /// The settings that the service has confirmed last.
    ObservedValue<std::optional<Values>> values;
    /// The setting that is being changed.
    ObservedValue<std::optional<Choice>> saving;

    static QString titleOf(Choice choice);

    /// Loads the settings. Calls at the same time share one request. Never fails: see `failed`.
    Task<> refresh();
    /// Waits until a running change has ended.
    Task<> waitForChange();
    /// Changes a setting. `values` changes after the service has confirmed it. Waits for a running `refresh`,
    /// and does nothing during another change. Never fails: see `failed`.
    Task<> save(Choice choice, bool enabled);

    // For views, which don't wait for the result.
    void startRefresh() { scope.start(refresh()); }
    void startSaving(Choice choice, bool enabled) { scope.start(save(choice, enabled)); }

private:
    Task<Values> read() const;
    Task<std::monostate> update();
    Task<Values> write(Choice choice, bool enabled, Values previous) const;

    SharedTask<std::monostate> pending;
    SharedPromise<std::monostate> saved;
    Log log{"Notifications"};
};
