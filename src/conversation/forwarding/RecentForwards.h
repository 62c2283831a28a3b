#pragma once

#include "Session.h"

#include <QStringList>

/// The chats that the person last forwarded something into, the last one first. They are offered first the
/// next time.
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

    /// None before they have been read.
    std::optional<QStringList> known;
};
