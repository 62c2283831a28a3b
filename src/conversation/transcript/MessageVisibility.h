#pragma once

#include "History.h"

#include <QSet>

/// The visible messages, as last reported by the list.
struct MessageVisibility {
    QSet<QString> ids;
    /// The id of the newest message if it is visible, otherwise empty.
    QString end;
    /// The messages in the last report that wasn't empty.
    QSet<QString> anchorCandidates;

    void update(const QStringList& seen, const QString& last);
    /// The id of the oldest message in `anchorCandidates`, or empty.
    QString first(const History& history) const;
};
