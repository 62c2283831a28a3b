#include "ReminderPickerModel.h"

#include "ChatHistory.h"
#include "Clock.h"
#include "DateFieldModel.h"
#include "DateText.h"
#include "MessageReminders.h"
#include "MessageSummary.h"

void ReminderPickerModel::begin() {
    const auto known = conversation->history.original(messageId);
    if (!known)
        return;
    message = **known;
    preview = plainLine(message->preview());
    offerTimes();
    const auto reminder = conversation->session.get<MessageReminders>().reminder(*message);
    changing = reminder.has_value();
    date = reminder && reminder->date > Clock::date() ? reminder->date : laterTime;
}

void ReminderPickerModel::offerTimes() {
    const auto now = Clock::date().toLocalTime();
    laterTime = now.addSecs(3600);
    later =
        laterTime.date() == now.date() ? tr("Later Today · %1").arg(dateText(laterTime, "jmm")) : QString();
    tomorrowTime = momentOf(now.date().addDays(1), QTime(9, 0));
    tomorrow = tr("Tomorrow · %1").arg(dateText(tomorrowTime, "jmm"));
}

void ReminderPickerModel::set(const QDateTime& time) {
    if (message && conversation->session.get<MessageReminders>().add(*message, conversation->chat,
                                                                     MessageReminder::pickerTime(time))) {
        Q_EMIT done();
        return;
    }
    refused = true;
    // The offered times may have passed in the meantime.
    offerTimes();
}

#include "moc_ReminderPickerModel.cpp"
