#pragma once

#include "Log.h"
#include "MacSession.h"
#include "Observed.h"

#include <QtQml/qqmlregistration.h>
#include <map>

/// The look that an account has chosen: the theme, and the colours of its chats. It lives on the service; a
/// copy for each account on this computer shows it at once and keeps changes until the service has confirmed
/// them. While nobody is signed in, the theme alone can be chosen.
class AppAppearance : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Belongs to the session.")

public:
    enum Mode { System, Light, Dark };
    Q_ENUM(Mode)
    enum Bubble { Blue, Green };
    Q_ENUM(Bubble)
    enum Ink { Automatic, White, Black };
    Q_ENUM(Ink)

    DERIVED(Mode, mode)
    DERIVED(Bubble, bubble)
    DERIVED(Ink, ink)
    /// Whether direct chats show pictures; groups always do.
    DERIVED(bool, avatars)

    explicit AppAppearance(MacSession session);

    Q_INVOKABLE void choose(Mode mode);
    Q_INVOKABLE void chooseBubble(Bubble bubble);
    Q_INVOKABLE void chooseInk(Ink ink);
    Q_INVOKABLE void showAvatars(bool shown);
    Q_INVOKABLE void resetChatTheme();

    /// Takes newer settings from an "app_settings.changed" event of the realtime channel.
    void receive(const QJsonObject& event);
    /// Fetches the settings from the service.
    void refresh();

    static QString cacheKey(const QString& account);
    /// The mode of whoever was signed in last, for a window that knows no session.
    static Mode lastMode();

private:
    using Settings = std::map<QString, QString>;
    struct Cache {
        Settings confirmed;
        /// -1 until the service has confirmed anything.
        qint64 revision = -1;
        Settings pending;

        QString value(const QString& key) const;
        bool operator==(const Cache&) const = default;
        BOOST_DESCRIBE_CLASS(Cache, (), (confirmed, revision, pending), (), ())
    };

    bool isCurrent() const;
    void rememberMode() const;
    void set(const Settings& values);
    void persist();
    void accept(const Settings& settings, qint64 revision);
    void sync();
    Task<> run();
    Task<> exchange(Settings sent);

    /// None while nobody is signed in.
    std::optional<QString> account;
    QProperty<Cache> cache;
    QPropertyNotifier modeChange;
    bool needsRefresh = false;
    Log log{"appearance"};
    RunningTask task;
};
