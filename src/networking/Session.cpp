#include "Session.h"

#include <QCoreApplication>

Session::Session(SessionOwner& owner, Account account)
    : account(std::move(account))
    , life(new Life{.owner = owner, .ownerLifetime = owner.lifetime, .id = owner.currentSession()}) {}

bool Session::isSame() const {
    return !life->ownerLifetime.expired() && life->owner.currentSession() == life->id;
}

bool Session::isCurrent() const {
    if (!isSame())
        return false;
    const auto active = life->owner.account();
    return active && active->id == account.id;
}

std::optional<QString> Session::token() const {
    return isCurrent() ? life->owner.accessToken() : std::nullopt;
}

Account Session::currentProfile() const {
    return isCurrent() ? *life->owner.account() : account;
}

void Session::checkCurrent() const {
    checkCancelled();
    if (!isCurrent())
        throw Interrupted();
}

void Session::checkSame() const {
    if (isSame())
        return;
    checkCancelled();
    throw Interrupted();
}

Task<> Session::perform(Endpoint request) const {
    co_await read<Acknowledgement>(std::move(request));
}

std::shared_ptr<Belongings> Session::parts() const {
    if (!life->parts) {
        // A task that outlives the session may still request a part. Create one that has already ended, and
        // delete it right afterwards.
        life->parts = std::make_shared<Belongings>();
        life->parts->end();
        QMetaObject::invokeMethod(qApp, [life = life] { life->parts.reset(); }, Qt::QueuedConnection);
    }
    return life->parts;
}

void Session::end() const {
    if (!std::exchange(life->ended, true))
        life->parts->end();
}

void Session::letGo() const {
    end();
    life->parts.reset();
}

SessionPart::SessionPart(Session session)
    : session(std::move(session))
    , siblings(this->session.parts()) {}
