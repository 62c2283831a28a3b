#pragma once

#include "DiscoverySetting.h"

/// The privacy settings of the signed-in account, which are stored by the service.
class AccountPrivacy : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Provided by the session.")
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
    /// Why the last request has failed, or empty.
    DERIVED(QString, error)

public:
    explicit AccountPrivacy(Session session);
    void end() override;

    /// Empty until they have been loaded.
    ObservedValue<std::optional<Values>> values;
    /// Who can find the person by their profile and by their phone number.
    DiscoverySetting profile;
    DiscoverySetting number;

    /// Agents can't change who finds them.
    bool canManageDiscovery() const { return session.currentProfile().userType != 1; }
    /// Whether the person's data may be used for training, or nothing if they can't choose.
    std::optional<bool> trainingChoice() const;

    /// Sets `error` instead of throwing.
    Task<> refresh();
    /// Changes `values` after the service has confirmed the change. Sets `error` instead of throwing.
    Task<> update(Setting setting, bool on);

    // For views, which don't wait for the result.
    void startRefresh() { scope.start(refresh()); }
    void startUpdate(Setting setting, bool on) { scope.start(update(setting, on)); }

private:
    DiscoverySetting* read_profile() { return &profile; }
    DiscoverySetting* read_number() { return &number; }

    /// The number of the latest request. Responses to older ones are ignored.
    int revision = 0;
};
