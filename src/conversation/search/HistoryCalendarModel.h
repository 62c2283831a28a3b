#pragma once

#include "Conversation.h"
#include "MessageCalendar.h"
#include "ViewModel.h"

#include <QVariant>

/// The calendar of a chat: it leads to the first message of a day.
class HistoryCalendarModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set once.
    OBSERVED(Conversation*, room)
    /// The first day of the month that is shown.
    DERIVED(QDateTime, month)
    /// Months to choose from, and which of them it is.
    DERIVED(QStringList, months)
    DERIVED(int, monthIndex)
    /// Later ones can't be chosen.
    DERIVED(QDateTime, today)
    DERIVED(bool, atLastMonth)
    /// The days with messages that are loaded.
    DERIVED(QVariantList, marked)
    DERIVED(bool, searching)
    /// What came of the search; empty for nothing to say.
    DERIVED(QString, status)

public:
    Q_INVOKABLE void chooseMonth(int index);
    Q_INVOKABLE void showMonth(const QDateTime& day);
    /// The month that lies so many later.
    Q_INVOKABLE void turn(int months);
    Q_INVOKABLE void find(const QDateTime& day);

protected:
    void begin() override;

Q_SIGNALS:
    void found(const QString& message);

private:
    void readDays();
    void show(const QDate& month);
    Task<> look(QDate day);
    void fail(const std::exception& error, const QDate& day);

    MessageCalendar dates;
    std::vector<QDate> choices;
    QDate lookup;
    RunningTask looking;
    QPropertyNotifier reset;
    TaskScope scope;
};
