#pragma once

#include "Observed.h"
#include "Session.h"

#include <QtQml/qqmlregistration.h>

class AccountSettings;

/// The appearance that an account has chosen: the theme, and the colours of its chats. While nobody is signed
/// in, only the theme can be changed.
class AppAppearance : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Provided by the session.")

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

    explicit AppAppearance(Session session);

    Q_INVOKABLE void choose(Mode mode);
    Q_INVOKABLE void chooseBubble(Bubble bubble);
    Q_INVOKABLE void chooseInk(Ink ink);
    Q_INVOKABLE void showAvatars(bool shown);
    Q_INVOKABLE void resetChatTheme();

    /// The mode of the account that was signed in last, for windows without a session.
    static Mode lastMode();

private:
    void rememberMode() const;

    AccountSettings& settings;
};
