#pragma once

#include "LiveRecords.h"

#include <QStringList>

/// Reads the lines of one connection to the service's event stream.
class LiveCallEventParser {
public:
    /// Parses a line without its line break. Returns the event if the line completes one. Throws if that
    /// event is invalid; later events can still be read.
    std::optional<LiveCallEvent> append(const QString& line);

    /// The id of the last event. It also applies to later events that have no id of their own.
    QString id;

private:
    void read(const QString& field, const QString& value);

    QString type;
    QStringList data;
};
