#pragma once

#include "Call.h"

class Conversation;
class PendingHangups;

/// Starts and receives the account's calls. There is only one call at a time.
class CallController : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the session.")
    /// The call that is shown in a window, even if it has ended, or null.
    DERIVED(Call*, current)
    /// Whether the service supports calls between people.
    DERIVED(bool, peopleAvailable)
    // Settings of this computer, which apply to all accounts
    OBSERVED(bool, allowsPeopleCalls)
    OBSERVED(bool, allowsVynCalls)
    /// Whether calls between people are possible.
    DERIVED(bool, enabled)

public:
    explicit CallController(Session session);
    void end() override;

    /// Calls the person or the agent of a direct chat. Does nothing in other chats. During another call, its
    /// window comes to the front instead.
    void start(Conversation& conversation, PeopleCallMode mode);
    /// Call this when the window of the call closes. Ends the call if it is still running.
    Q_INVOKABLE void close();

Q_SIGNALS:
    /// Emitted when the window of the call should open or come to the front.
    void windowRequested();

private:
    void receive(const PeopleCallSignal& signal);
    void handleForCurrentCall(const PeopleCallSignal& signal);
    Task<> lookUp(PeopleCallSignal signal);
    Task<> loadFlags();
    Task<> checkInvitation();
    void dismissInvitation();
    void stopRinging();
    void present(Call::Setup setup);

    PendingHangups& endings;
    std::shared_ptr<Call> currentCall;
    PeopleCallRules rules;
    /// An incoming call whose caller is still being looked up.
    std::optional<PeopleCallID> lookingUp;
};
