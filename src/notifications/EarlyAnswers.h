#pragma once

#include "DesktopNotifications.h"

/// What the person answers to notifications while nobody is signed in, as at a start that waits for the
/// desktop's password. It waits for whose it is.
class EarlyAnswers : public QObject {
    Q_OBJECT
public:
    struct Answer {
        DesktopNotification notification;
        QString action;
        QString text;
    };

    static EarlyAnswers& shared();

    /// Somebody is signed in who hears the next ones.
    std::vector<Answer> take();
    /// From now on they wait again.
    void collect();

private:
    EarlyAnswers();

    bool collects = true;
    std::vector<Answer> waiting;
};
