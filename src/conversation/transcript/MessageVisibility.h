#pragma once

#include "History.h"

#include <QSet>

/// Which messages the list last said to be in view.
struct MessageVisibility {
    QSet<QString> ids;
    /// The newest row, if it is in view; empty otherwise.
    QString end;
    /// The last that were in view at all.
    QSet<QString> anchorCandidates;

    void update(const QStringList& seen, const QString& last);
    /// The oldest that was in view; empty for none.
    QString first(const History& history) const;
};
