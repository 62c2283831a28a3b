#pragma once

#include "Answer.h"
#include "Json.h"
#include "Log.h"
#include "Observed.h"
#include "Session.h"

#include <QtQml/qqmlregistration.h>

struct Chat;
struct ChatMessage;

/// What the account wants to be told of, on every device.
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
        /// Which channels of which categories are on. What the service doesn't name is on.
        std::map<QString, std::map<QString, bool>> preferences;

        bool operator==(const Categories&) const = default;
        BOOST_DESCRIBE_CLASS(Categories, (), (preferences), (), ())
    };
    struct Values {
        AccountSettings account;
        Categories categories;

        bool operator==(const Values&) const = default;

        bool allows(const QString& category) const;
        /// Whether a new message of this chat may be told to that reader.
        bool allows(const Chat& chat, const QString& reader, const ChatMessage* message = nullptr) const;
        /// It can matter whom a message mentions.
        bool distinguishesMentions() const;
        bool enabled(Choice choice) const;
    };

    /// A read is on its way.
    DERIVED(bool, loading)
    /// The last read or change did not succeed.
    DERIVED(bool, failed)

public:
    using SessionPart::SessionPart;
    void end() override;

    /// As the service last confirmed them.
    ObservedValue<std::optional<Values>> values;
    /// What is being changed.
    ObservedValue<std::optional<Choice>> saving;

    static QString titleOf(Choice choice);

    /// All who ask at the same time wait for one read. Never fails: see `failed`.
    Task<> refresh();
    /// Ends once a change that is on its way has been confirmed.
    Task<> settled();
    /// Shows once the service has confirmed it. Waits for a read that is on its way, and is ignored while
    /// something is changed. Never fails.
    Task<> save(Choice choice, bool enabled);

    // The same from views, where nobody waits for the end.
    void startRefresh() { scope.start(refresh()); }
    void startSaving(Choice choice, bool enabled) { scope.start(save(choice, enabled)); }

private:
    Task<Values> read() const;
    Task<std::monostate> update();
    Task<Values> write(Choice choice, bool enabled, Values previous) const;

    SharedTask<std::monostate> pending;
    Answer<std::monostate> saved;
    Log log{"Notifications"};
};
