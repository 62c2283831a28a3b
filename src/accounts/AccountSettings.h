#pragma once

#include "Log.h"
#include "Observed.h"
#include "Session.h"

#include <map>

/// The settings that an account has on all of its devices, as texts by key. They are stored by the service. A
/// copy on this computer makes them available immediately, and keeps changes until the service has confirmed
/// them. Changes on other devices arrive as events.
///
/// Classes such as `AppAppearance` provide the settings of a feature by name and with their possible values.
class AccountSettings : public SessionPart {
public:
    using Values = std::map<QString, QString>;

    explicit AccountSettings(Session session);

    /// Returns an empty text if the setting was never changed. Bindings that call this stay up to date.
    QString value(const QString& key) const;
    /// Does nothing while nobody is signed in.
    void set(const Values& values);
    /// Sets values for this computer only. They apply until the service has sent the account's own settings.
    void setUntilSynced(const Values& values);
    /// Returns whether the service hasn't confirmed all changes, or has never sent the settings.
    bool isUnconfirmed() const;

    /// Takes newer settings from an "app_settings.changed" event of the realtime channel.
    void receive(const QJsonObject& event);
    /// Fetches the settings from the service.
    void refresh();

    static QString cacheKey(const QString& account);

    // A response without one of these themes is invalid.
    inline static const QString themeKey = "app.dark_mode";
    inline static const QStringList themes = {"system", "light", "dark"};

private:
    struct Cache {
        Values confirmed;
        /// -1 until the service has confirmed a setting.
        qint64 revision = -1;
        Values pending;

        bool operator==(const Cache&) const = default;
        BOOST_DESCRIBE_CLASS(Cache, (), (confirmed, revision, pending), (), ())
    };

    bool isCurrent() const;
    void persist();
    void accept(const Values& settings, qint64 revision);
    void sync();
    Task<> run();
    Task<> syncLater();
    Task<> exchange(Values sent);

    QProperty<Cache> cache;
    bool needsRefresh = false;
    Log log{"appearance"};
    RunningTask task;
    RunningTask retry;
};
