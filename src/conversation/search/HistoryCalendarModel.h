#pragma once

#include "Conversation.h"
#include "MessageCalendar.h"
#include "ViewModel.h"

#include <QVariant>

/// The calendar of a chat, which finds the first message of a day.
class HistoryCalendarModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set only once.
    OBSERVED(Conversation*, conversation)
    /// The first day of the month that is shown.
    DERIVED(QDateTime, month)
    /// The months to choose from, and the index of the current one.
    DERIVED(QStringList, months)
    DERIVED(int, monthIndex)
    /// The last day that can be selected.
    DERIVED(QDateTime, today)
    DERIVED(bool, atLastMonth)
    /// The days with loaded messages.
    DERIVED(QVariantList, marked)
    DERIVED(bool, searching)
    /// The result of the search for a day, or empty.
    DERIVED(QString, status)

public:
    Q_INVOKABLE void chooseMonth(int index);
    Q_INVOKABLE void showMonth(const QDateTime& day);
    /// Moves by this number of months.
    Q_INVOKABLE void changeMonth(int months);
    Q_INVOKABLE void find(const QDateTime& day);

protected:
    void begin() override;

Q_SIGNALS:
    void found(const QString& message);

private:
    void readDays();
    void show(const QDate& month);
    Task<> findMessage(QDate day);
    void fail(const std::exception& error, const QDate& day);

    MessageCalendar dates;
    std::vector<QDate> choices;
    QDate lookup;
    RunningTask looking;
    TaskScope scope;
};
