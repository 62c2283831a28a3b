#include "ReminderPickerModel.h"

#include "ChatHistory.h"
#include "Clock.h"
#include "DateFieldModel.h"
#include "DateText.h"
#include "MessageReminders.h"
#include "MessageSummary.h"

void ReminderPickerModel::begin() {
    const auto known = room->history.original(messageId);
    if (!known)
        return;
    message = **known;
    preview = plainLine(message->preview());
    const auto now = Clock::date().toLocalTime();
    const auto reminder = room->session.get<MessageReminders>().reminder(*message);
    changing = reminder.has_value();
    laterTime = now.addSecs(3600);
    date = reminder && reminder->date > now ? reminder->date : laterTime;
    if (laterTime.date() == now.date())
        later = tr("Later Today · %1").arg(dateText(laterTime, "jmm"));
    tomorrowTime = momentOf(now.date().addDays(1), QTime(9, 0));
    tomorrow = tr("Tomorrow · %1").arg(dateText(tomorrowTime, "jmm"));
}

void ReminderPickerModel::set(const QDateTime& time) {
    if (message &&
        room->session.get<MessageReminders>().add(*message, room->chat, MessageReminder::pickerTime(time)))
        Q_EMIT done();
    else
        refused = true;
}

#include "moc_ReminderPickerModel.cpp"
