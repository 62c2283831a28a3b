#pragma once

#include "Session.h"

#include <QStringList>

/// The chats to which the person has recently forwarded something, the latest one first. They are offered
/// first the next time.
class RecentForwards : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    Task<QStringList> ids();
    void remember(const QStringList& chats);
    void remove(const QString& chat);

private:
    Task<> read();
    void change(std::function<QStringList(QStringList)> change);

    /// Nothing until the list has been read.
    std::optional<QStringList> known;
};
