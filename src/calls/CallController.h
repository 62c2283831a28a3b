#pragma once

#include "Call.h"

class CallEndings;
class Conversation;

/// The account's one call: it rings for those who call, and begins the user's own.
class CallController : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the session.")
    /// The one that has a window; it may have ended. Null for none.
    DERIVED(Call*, current)
    /// The service offers calls between people.
    DERIVED(bool, peopleAvailable)
    // What the user allows on this computer, whoever is signed in
    OBSERVED(bool, allowsPeopleCalls)
    OBSERVED(bool, allowsVynCalls)
    /// People can be called, and can call.
    DERIVED(bool, enabled)

public:
    explicit CallController(Session session);
    void end() override;

    /// With the person or the agent of a direct chat. Nothing happens in other chats, and while there is a
    /// call.
    void start(Conversation& room, PeopleCallMode mode);
    /// The user is done with the window: a call that goes on ends.
    Q_INVOKABLE void close();

Q_SIGNALS:
    /// The window of the call shall come to the front.
    void wanted();

private:
    void receive(const PeopleCallSignal& signal);
    void meet(const PeopleCallSignal& signal);
    Task<> lookUp(PeopleCallSignal signal);
    Task<> loadFlags();
    Task<> checkInvitation();
    void dismissInvitation();
    void stopRinging();
    void present(Call::Setup setup);

    CallEndings& endings;
    std::shared_ptr<Call> held;
    PeopleCallRules rules;
    /// Who calls, while it isn't known yet who that is.
    std::optional<PeopleCallID> lookingUp;
    std::vector<QPropertyNotifier> changes;
};
