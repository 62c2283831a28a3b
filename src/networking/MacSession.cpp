#include "MacSession.h"

#include <QCoreApplication>

MacSession::MacSession(SessionOwner& owner, Account account)
    : account(std::move(account))
    , life(new Life{.owner = owner, .ownerLifetime = owner.lifetime, .id = owner.currentSession()}) {}

bool MacSession::isSame() const {
    return !life->ownerLifetime.expired() && life->owner.currentSession() == life->id;
}

bool MacSession::isCurrent() const {
    if (!isSame())
        return false;
    const auto active = life->owner.account();
    return active && active->id == account.id;
}

std::optional<QString> MacSession::token() const {
    return isCurrent() ? life->owner.accessToken() : std::nullopt;
}

Account MacSession::currentProfile() const {
    return isCurrent() ? *life->owner.account() : account;
}

void MacSession::checkCurrent() const {
    checkCancelled();
    if (!isCurrent())
        throw Interrupted();
}

void MacSession::checkSame() const {
    if (isSame())
        return;
    checkCancelled();
    throw Interrupted();
}

Task<> MacSession::perform(Endpoint request) const {
    co_await read<Acknowledgement>(std::move(request));
}

std::shared_ptr<Belongings> MacSession::parts() const {
    if (!life->parts) {
        // Something that ends late still asks: what it gets is over already, and goes at once.
        life->parts = std::make_shared<Belongings>();
        life->parts->end();
        QMetaObject::invokeMethod(qApp, [life = life] { life->parts.reset(); }, Qt::QueuedConnection);
    }
    return life->parts;
}

void MacSession::end() const {
    if (!std::exchange(life->ended, true))
        life->parts->end();
}

void MacSession::letGo() const {
    end();
    life->parts.reset();
}

SessionPart::SessionPart(MacSession session)
    : session(std::move(session))
    , siblings(this->session.parts()) {}
