#include "EarlyAnswers.h"

EarlyAnswers& EarlyAnswers::shared() {
    static EarlyAnswers answers;
    return answers;
}

EarlyAnswers::EarlyAnswers() {
    connect(&DesktopNotifications::shared(), &DesktopNotifications::answered, this,
            [this](const DesktopNotification& notification, const QString& action, const QString& text) {
                if (collects)
                    waiting.push_back({notification, action, text});
            });
}

std::vector<EarlyAnswers::Answer> EarlyAnswers::take() {
    collects = false;
    return std::exchange(waiting, {});
}

void EarlyAnswers::collect() {
    collects = true;
}

#include "moc_EarlyAnswers.cpp"
