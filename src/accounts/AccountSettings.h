#pragma once

#include "Log.h"
#include "Observed.h"
#include "Session.h"

#include <map>

/// The settings that go with an account to each of its devices, as texts by key. They live on the service; a
/// copy on this computer shows them at once and keeps changes until the service has confirmed them. What
/// other devices change arrives by itself.
///
/// A class like `AppAppearance` gives those of a feature their names and choices.
class AccountSettings : public SessionPart {
public:
    using Values = std::map<QString, QString>;

    explicit AccountSettings(Session session);

    /// Empty while it was never set. Bindings follow it.
    QString value(const QString& key) const;
    /// Does nothing while nobody is signed in.
    void set(const Values& values);
    /// What holds on this computer until the service tells of the account's own settings.
    void assume(const Values& values);
    /// Changes wait for the service, or it has never told what it has.
    bool isUnconfirmed() const;

    /// Takes newer settings from an "app_settings.changed" event of the realtime channel.
    void receive(const QJsonObject& event);
    /// Fetches the settings from the service.
    void refresh();

    static QString cacheKey(const QString& account);

    // Without one of these themes, what the service sends are no settings.
    inline static const QString themeKey = "app.dark_mode";
    inline static const QStringList themes = {"system", "light", "dark"};

private:
    struct Cache {
        Values confirmed;
        /// -1 until the service has confirmed anything.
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
