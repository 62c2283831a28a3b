#pragma once

#include "PartRegistry.h"
#include "SessionOwner.h"

/// A handle to a signed-in account, which each part and view of it holds. Once another session has begun, its
/// requests throw `Interrupted` instead of being sent for the wrong account.
class Session {
public:
    /// Begins a new session. With an empty account, nobody is signed in.
    Session(SessionOwner& owner, Account account);

    /// Whether the program still uses this session.
    bool isCurrent() const;
    /// The access token; absent if the session is no longer current.
    std::optional<QString> token() const;
    /// The account with all later changes. `account` is a copy from the start of the session.
    Account currentProfile() const;

    /// Returns a part of the session, which is created on first use: see `SessionPart`.
    template <class T>
    T& get() const {
        return parts()->template get<T>(*this);
    }

    template <class T>
    Task<T> read(Endpoint request) const {
        const auto session = *this;
        session.checkCurrent();
        auto answer = co_await decoded<T>(co_await session.state->owner.send(std::move(request)));
        session.checkSame();
        co_return answer;
    }
    Task<> perform(Endpoint request) const;
    /// For requests that don't need a sign-in.
    std::shared_ptr<SessionNetwork> network() const { return state->owner.network(); }

    /// Ends all parts, starting with the newest.
    void end() const;
    /// Ends the parts, and deletes them as soon as no task uses them any more.
    void releaseParts() const;

    QUuid id() const { return state->id; }

    Account account;

private:
    friend class SessionPart;

    struct State {
        SessionOwner& owner;
        const std::weak_ptr<const std::monostate> ownerLifetime;
        const QUuid id;
        bool ended = false;
        /// Null after `releaseParts`.
        std::shared_ptr<PartRegistry> parts = std::make_shared<PartRegistry>();
    };

    std::shared_ptr<PartRegistry> parts() const;
    /// Throws `Interrupted` if the session is no longer current.
    void checkCurrent() const;
    void checkSame() const;
    bool isSame() const;

    std::shared_ptr<State> state;
};

/// Base class for what a feature stores while an account is signed in. Use `session.get<Feature>()` to get
/// it. A task that runs one of its functions keeps it alive.
class SessionPart : public OwnedPart {
public:
    explicit SessionPart(Session session);

    std::weak_ptr<const PartRegistry> weak_from_this() const { return siblings; }

    const Session session;

private:
    const std::weak_ptr<const PartRegistry> siblings;
};
