#pragma once

#include "ChatMessage.h"
#include "Conversation.h"
#include "ViewModel.h"

#include <QDateTime>

/// The time of a reminder while the person selects it.
class ReminderPickerModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Both are set only once.
    OBSERVED(Conversation*, conversation)
    OBSERVED(QString, messageId)

    /// The time that the person has set by hand.
    OBSERVED(QDateTime, date)
    DERIVED(QString, preview)
    /// The message already has a reminder.
    DERIVED(bool, changing)
    /// The last reminder couldn't be set.
    DERIVED(bool, refused)

    // The texts of times that can be set with one click, or empty
    DERIVED(QString, later)
    DERIVED(QString, tomorrow)

public:
    Q_INVOKABLE void setLater() { set(laterTime); }
    Q_INVOKABLE void setTomorrow() { set(tomorrowTime); }
    Q_INVOKABLE void setCustom() { set(date); }

protected:
    void begin() override;

Q_SIGNALS:
    void done();

private:
    void offerTimes();
    void set(const QDateTime& time);

    std::optional<ChatMessage> message;
    QDateTime laterTime, tomorrowTime;
};
