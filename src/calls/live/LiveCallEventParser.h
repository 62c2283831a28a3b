#pragma once

#include "LiveRecords.h"

#include <QStringList>

/// Reads the lines of one connection to the service's event stream.
class LiveCallEventParser {
public:
    /// A line without its end. Gives the event that it completes, if it does; throws when that one can't be
    /// read. The next one can be read all the same.
    std::optional<LiveCallEvent> append(const QString& line);

    /// Of the last event; those that follow have it, too, until they bring their own.
    QString id;

private:
    void read(const QString& field, const QString& value);

    QString type;
    QStringList data;
};
