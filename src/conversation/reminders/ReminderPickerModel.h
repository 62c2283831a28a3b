#pragma once

#include "ChatMessage.h"
#include "Conversation.h"
#include "ViewModel.h"

#include <QDateTime>

/// When a message shall come back, while the person chooses it.
class ReminderPickerModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Both stay as they are.
    OBSERVED(Conversation*, room)
    OBSERVED(QString, messageId)

    /// The time that the person has set by hand.
    OBSERVED(QDateTime, date)
    DERIVED(QString, preview)
    /// The message has a reminder already.
    DERIVED(bool, changing)
    /// The last one could not be set.
    DERIVED(bool, refused)

    // Times that are set with one click, as they are written; empty for none.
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
