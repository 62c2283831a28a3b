#pragma once

#include "Answer.h"
#include "ReadingPosition.h"
#include "Session.h"

#include <QSet>

/// Where the user stopped reading in each chat of an account. A chat in a window of its own has its own
/// place.
class ReadingPositions : public SessionPart {
    Q_OBJECT
public:
    explicit ReadingPositions(Session session);

    static QString key(const QString& room, bool ownWindow) { return ownWindow ? "window." + room : room; }

    /// Those of earlier runs once the disk has been read: see `find`.
    std::optional<ReadingPosition> at(const QString& key) const;
    Task<std::optional<ReadingPosition>> find(QString key) const;
    /// None forgets it.
    void set(const QString& key, const std::optional<ReadingPosition>& position);
    void end() override;

Q_SIGNALS:
    /// The last moment to set one.
    void ending();

private:
    /// In every window.
    void clear(const QString& room);
    Task<> restore();
    void save() const;

    std::map<QString, ReadingPosition> positions;
    Answer<std::monostate> restored;
    /// Keys that were set before the disk had been read.
    QSet<QString> early;
};
