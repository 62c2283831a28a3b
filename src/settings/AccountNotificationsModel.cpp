#include "AccountNotificationsModel.h"

#include "NotificationPreferences.h"

namespace {

using Choice = NotificationPreferences::Choice;

constexpr std::array choices{Choice::mute, Choice::chats, Choice::likes, Choice::comments, Choice::mentions};

} // namespace

void AccountNotificationsModel::begin() {
    auto& preferences = store->session.get<NotificationPreferences>();
    states.setBinding([&preferences] {
        QList<bool> states;
        if (const auto& known = preferences.values.value())
            for (const auto choice : choices)
                states.append(known->enabled(choice));
        return states;
    });
    saving.setBinding([&preferences] { return preferences.saving.value().has_value(); });
    failed.setBinding([&preferences] { return preferences.failed.value(); });
}

QStringList AccountNotificationsModel::titles() const {
    QStringList titles;
    for (const auto choice : choices)
        titles.append(NotificationPreferences::titleOf(choice));
    return titles;
}

void AccountNotificationsModel::refresh() {
    store->session.get<NotificationPreferences>().startRefresh();
}

void AccountNotificationsModel::save(int choice, bool on) {
    store->session.get<NotificationPreferences>().startSaving(choices.at(size_t(choice)), on);
}

#include "moc_AccountNotificationsModel.cpp"
