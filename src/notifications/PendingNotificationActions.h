#pragma once

#include "DesktopNotifications.h"

/// Keeps the user's responses to notifications until an account is signed in. For example, the program may
/// have to wait for the password of the keyring when it starts.
class PendingNotificationActions : public QObject {
    Q_OBJECT
public:
    struct Answer {
        DesktopNotification notification;
        QString action;
        QString text;
    };

    static PendingNotificationActions& shared();

    /// Returns the collected responses, and stops collecting because the account handles further ones itself.
    std::vector<Answer> take();
    /// Starts collecting again, after the account has signed out.
    void collect();

private:
    PendingNotificationActions();

    bool collects = true;
    std::vector<Answer> waiting;
};
