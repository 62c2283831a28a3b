#include "Session.h"

#include <QCoreApplication>

Session::Session(SessionOwner& owner, Account account)
    : account(std::move(account))
    , state(new State{.owner = owner, .ownerLifetime = owner.lifetime, .id = owner.currentSession()}) {}

bool Session::isSame() const {
    return !state->ownerLifetime.expired() && state->owner.currentSession() == state->id;
}

bool Session::isCurrent() const {
    if (!isSame())
        return false;
    const auto active = state->owner.account();
    return active && active->id == account.id;
}

std::optional<QString> Session::token() const {
    return isCurrent() ? state->owner.accessToken() : std::nullopt;
}

Account Session::currentProfile() const {
    return isCurrent() ? *state->owner.account() : account;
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

std::shared_ptr<PartRegistry> Session::parts() const {
    if (!state->parts) {
        // A task that outlives the session may still request a part. Create one that has already ended, and
        // delete it right afterwards.
        state->parts = std::make_shared<PartRegistry>();
        state->parts->end();
        QMetaObject::invokeMethod(qApp, [state = state] { state->parts.reset(); }, Qt::QueuedConnection);
    }
    return state->parts;
}

void Session::end() const {
    if (!std::exchange(state->ended, true))
        state->parts->end();
}

void Session::releaseParts() const {
    end();
    state->parts.reset();
}

SessionPart::SessionPart(Session session)
    : session(std::move(session))
    , siblings(this->session.parts()) {}
