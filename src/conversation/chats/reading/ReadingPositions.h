#pragma once

#include "ReadingPosition.h"
#include "Session.h"
#include "SharedPromise.h"

#include <QSet>

/// Where the user stopped reading in each chat of an account. A chat in a window of its own has a separate
/// position.
class ReadingPositions : public SessionPart {
    Q_OBJECT
public:
    explicit ReadingPositions(Session session);

    static QString key(const QString& conversation, bool ownWindow) {
        return ownWindow ? "window." + conversation : conversation;
    }

    /// Only finds positions of earlier runs once they have been loaded from the disk. `find` waits for that.
    std::optional<ReadingPosition> at(const QString& key) const;
    Task<std::optional<ReadingPosition>> find(QString key) const;
    /// An empty position removes the stored one.
    void set(const QString& key, const std::optional<ReadingPosition>& position);
    void end() override;

Q_SIGNALS:
    /// The last opportunity to call `set`.
    void ending();

private:
    /// Removes the positions of the chat for all windows.
    void clear(const QString& conversation);
    Task<> restore();
    void save() const;

    std::map<QString, ReadingPosition> positions;
    SharedPromise<std::monostate> restored;
    /// Keys that were set before the disk had been read.
    QSet<QString> keysSetBeforeLoading;
};
