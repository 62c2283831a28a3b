#pragma once

#include "Belongings.h"
#include "SessionOwner.h"

/// The handle of one signed-in account that every part and view of it keeps. Once another session has begun,
/// its requests throw `Interrupted` instead of reaching the service for the wrong account.
class Session {
public:
    /// Begins a session of its own. Without an account nobody is signed in.
    Session(SessionOwner& owner, Account account);

    /// Whether this account's session is still the program's.
    bool isCurrent() const;
    /// None when the session is no longer current.
    std::optional<QString> token() const;
    /// The account with the changes made since this handle was.
    Account currentProfile() const;

    /// What a feature keeps for the account: see `SessionPart`.
    template <class T>
    T& get() const {
        return parts()->template get<T>(*this);
    }

    template <class T>
    Task<T> read(Endpoint request) const {
        const auto session = *this;
        session.checkCurrent();
        auto answer = co_await decoded<T>(co_await session.life->owner.send(std::move(request)));
        session.checkSame();
        co_return answer;
    }
    Task<> perform(Endpoint request) const;
    /// For what anyone may ask.
    std::shared_ptr<SessionNetwork> network() const { return life->owner.network(); }

    /// Its parts stop what they do, the last one made first.
    void end() const;
    /// They go, as soon as no task needs them any longer.
    void letGo() const;

    QUuid id() const { return life->id; }

    Account account;

private:
    friend class SessionPart;

    struct Life {
        SessionOwner& owner;
        const std::weak_ptr<const std::monostate> ownerLifetime;
        const QUuid id;
        bool ended = false;
        /// None once the session is over.
        std::shared_ptr<Belongings> parts = std::make_shared<Belongings>();
    };

    std::shared_ptr<Belongings> parts() const;
    /// Throws `Interrupted` for an old session.
    void checkCurrent() const;
    void checkSame() const;
    bool isSame() const;

    std::shared_ptr<Life> life;
};

/// What a feature keeps as long as an account's session lasts, found by `session.get<Feature>()`. The tasks
/// of its functions keep it until they have ended.
class SessionPart : public Belonging {
public:
    explicit SessionPart(Session session);

    std::weak_ptr<const Belongings> weak_from_this() const { return siblings; }

    const Session session;

private:
    const std::weak_ptr<const Belongings> siblings;
};
