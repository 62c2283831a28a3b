#pragma once

#include "HistoryPage.h"

#include <QDate>

/// The days on which the given messages were sent.
struct MessageCalendar {
    explicit MessageCalendar(const std::vector<SharedMessage>& messages = {});

    /// The first message of each day.
    std::map<QDate, QString> targets;

    /// The first day of each month with messages, in order.
    std::vector<QDate> months() const;
};
