#pragma once

#include "DiscoverySetting.h"

/// What the signed-in person lets others see, as the service keeps it.
class AccountPrivacy : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes from the session.")
    Q_PROPERTY(DiscoverySetting* profile READ read_profile CONSTANT)
    Q_PROPERTY(DiscoverySetting* number READ read_number CONSTANT)
public:
    enum class Setting { online, lastSeen, receipts, training };
    Q_ENUM(Setting)

    struct Values {
        bool showOnlineStatus;
        bool showLastSeen;
        bool showReadReceipts;
        std::optional<bool> allowModelTraining;

        bool operator==(const Values&) const = default;
        BOOST_DESCRIBE_CLASS(Values, (),
                             (showOnlineStatus, showLastSeen, showReadReceipts, allowModelTraining), (), ())
    };

    DERIVED(bool, saving)
    /// Why the last request did not succeed; empty for no reason.
    DERIVED(QString, error)

public:
    explicit AccountPrivacy(Session session);
    void end() override;

    /// None until the service has told them.
    ObservedValue<std::optional<Values>> values;
    /// Who finds the person by their profile and by their phone number.
    DiscoverySetting profile;
    DiscoverySetting number;

    /// An agent has no say in who finds it.
    bool canManageDiscovery() const { return session.currentProfile().userType != 1; }
    /// None where the person has no such choice.
    std::optional<bool> trainingChoice() const;

    /// Never fails: see `error`.
    Task<> refresh();
    /// Shows once the service has confirmed it. Never fails: see `error`.
    Task<> update(Setting setting, bool on);

    // The same from views, where nobody waits for the end.
    void startRefresh() { scope.start(refresh()); }
    void startUpdate(Setting setting, bool on) { scope.start(update(setting, on)); }

private:
    DiscoverySetting* read_profile() { return &profile; }
    DiscoverySetting* read_number() { return &number; }

    /// Counts the requests: an answer to an older one has nothing to say any longer.
    int revision = 0;
};
