#pragma once

#include "HistoryPage.h"

#include <QDate>

/// The days on which something was said, as far as the messages are there.
struct MessageCalendar {
    explicit MessageCalendar(const std::vector<SharedMessage>& messages = {});

    /// The first message of each day.
    std::map<QDate, QString> targets;

    /// The first days of the months that have any, in order.
    std::vector<QDate> months() const;
};
