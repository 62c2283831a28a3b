#include "CallController.h"

#include "APIRequest.h"
#include "ChatDetails.h"
#include "Conversation.h"
#include "KeyValueStore.h"
#include "Membership.h"
#include "PendingHangups.h"
#include "ProgramShutdown.h"

#include <QCoreApplication>
#include <QScopeGuard>

namespace {

constexpr auto peopleKey = "peopleCalls";
constexpr auto vynKey = "vynCalls";

struct FeatureFlags {
    std::map<QString, bool> flags;
};
BOOST_DESCRIBE_STRUCT(FeatureFlags, (), (flags))

struct Invitation {
    bool ringing;
};
BOOST_DESCRIBE_STRUCT(Invitation, (), (ringing))

} // namespace

CallController::CallController(Session session)
    : SessionPart(std::move(session))
    , endings(this->session.get<PendingHangups>()) {
    peopleAvailable = true;
    allowsPeopleCalls = KeyValueStore::standard().value<bool>(peopleKey).value_or(true);
    allowsVynCalls = KeyValueStore::standard().value<bool>(vynKey).value_or(true);
    enabled.setBinding([this] { return peopleAvailable && allowsPeopleCalls; });
    allowsPeopleCalls.onChange(
        this, [this] { KeyValueStore::standard().setValue(peopleKey, allowsPeopleCalls.value()); });
    allowsVynCalls.onChange(this,
                            [this] { KeyValueStore::standard().setValue(vynKey, allowsVynCalls.value()); });
    enabled.onChange(this, [this] {
        if (!enabled)
            stopRinging();
    });
    connect(&this->session.get<ChatEvents>(), &ChatEvents::received, this, [this](const ChatEvent& event) {
        if (event.type == u"connected") {
            scope.start(loadFlags());
            scope.start(checkInvitation());
            if (currentCall)
                currentCall->announce();
        } else if (const auto signal = PeopleCallSignal::parse(event.envelope)) {
            receive(*signal);
        }
    });
    connect(qApp, &QCoreApplication::aboutToQuit, this, [this] {
        lookingUp.reset();
        close();
        ProgramShutdown::shared().addLastRequest(endings.finish());
    });
}

/// Leaves a running call before the session ends.
void CallController::end() {
    if (currentCall && currentCall->isJoined() && !currentCall->ended)
        endings.send({.kind = PeopleCallSignal::Kind::leave, .from = currentCall->local});
    dismissInvitation();
    SessionPart::end();
}

Task<> CallController::loadFlags() {
    try {
        const auto known =
            co_await session.read<FeatureFlags>(APIRequest("/me/feature-flags", HTTPMethod::get));
        const auto flag = known.flags.find("people_voice_calls");
        peopleAvailable = flag == known.flags.end() || flag->second;
    } catch (const std::exception&) {
        // Keep the last known value.
    }
}

/// Ends an incoming call if the caller has given up while the channel was closed.
Task<> CallController::checkInvitation() {
    const auto call = currentCall;
    if (!call || !call->ringing || !call->invitation)
        co_return;
    try {
        const auto known = co_await session.read<Invitation>(
            APIRequest("/calls/invitation", HTTPMethod::get,
                       Parameters{{"conversation_id", call->local.conversationID},
                                  {"caller_id", call->person.id},
                                  {"device_id", call->invitation->deviceID}}));
        if (!known.ringing && currentCall == call && call->ringing)
            dismissInvitation();
    } catch (const std::exception&) {
        // Keep ringing.
    }
}

void CallController::receive(const PeopleCallSignal& signal) {
    if (!session.token())
        return;
    if (signal.userID == session.account.id) {
        const auto answered = rules.answeredElsewhere(signal, session.account.id);
        if (!answered)
            return;
        if (lookingUp == answered)
            lookingUp.reset();
        if (currentCall && currentCall->invitation == answered && !currentCall->isJoined())
            dismissInvitation();
        return;
    }
    if (signal.kind == PeopleCallSignal::Kind::leave && lookingUp == signal.sender)
        lookingUp.reset();
    if (currentCall && !currentCall->ended)
        return handleForCurrentCall(signal);
    if (enabled && !lookingUp && rules.action(signal, {}) == PeopleCallRules::Action::ring) {
        lookingUp = signal.sender;
        scope.start(lookUp(signal));
    }
}

/// Handles a signal from the other person during a call.
void CallController::handleForCurrentCall(const PeopleCallSignal& signal) {
    if (currentCall->readVyn() || signal.userID != currentCall->person.id ||
        signal.sender.conversationID != currentCall->local.conversationID)
        return;
    if (currentCall->isJoined())
        currentCall->handle(rules.action(signal, currentCall->rulesState()), signal);
    else if (signal.kind == PeopleCallSignal::Kind::leave && signal.sender == currentCall->invitation)
        dismissInvitation();
}

Task<> CallController::lookUp(PeopleCallSignal signal) {
    const auto over = qScopeGuard([&] {
        if (lookingUp == signal.sender)
            lookingUp.reset();
    });
    const auto& conversation = signal.sender.conversationID;
    try {
        const auto details = co_await session.read<ChatDetails>(
            APIRequest("/conversations/" + pathSegment(conversation), HTTPMethod::get));
        const auto caller = details.otherPerson(session.account.id);
        if (details.id == conversation && caller && caller->id == signal.userID && enabled &&
            lookingUp == signal.sender && (!currentCall || currentCall->ended))
            present({.conversation = conversation,
                     .person = *caller,
                     .mode = signal.mode,
                     .caller = signal.sender.deviceID});
    } catch (const std::exception&) {
        if (lookingUp == signal.sender)
            rules.retryLookup(signal.sender);
    }
}

void CallController::start(Conversation& conversation, PeopleCallMode mode) {
    if (currentCall && !currentCall->ended)
        return Q_EMIT windowRequested();
    const auto& details = conversation.membership.details.value();
    if (!details)
        return;
    const auto& chat = conversation.chat.value();
    const auto& account = session.account.id;
    const auto vyn = mode == PeopleCallMode::voice ? details->vyn(chat, account) : std::nullopt;
    if (vyn) {
        if (allowsVynCalls)
            present(
                {.conversation = conversation.id(), .person = *vyn, .assistant = details->assistant(chat)});
        return;
    }
    const auto person = details->otherPerson(account);
    if (enabled && chat.type == u"direct" && details->id == conversation.id() && person)
        present({.conversation = conversation.id(), .person = *person, .mode = mode});
}

void CallController::present(Call::Setup setup) {
    if (!session.token())
        return;
    close();
    const bool isIncoming = setup.caller.has_value();
    currentCall = makeSharedDeletedLater<Call>(session, std::move(setup));
    current = currentCall.get();
    if (isIncoming)
        currentCall->ring();
    else
        currentCall->begin(currentCall->isVideo());
    Q_EMIT windowRequested();
}

void CallController::close() {
    const auto last = std::exchange(currentCall, nullptr);
    if (!last)
        return;
    last->end(tr("Call ended"), {.notify = true});
    current = nullptr;
    // Delete the call later, after the window that shows it.
    QMetaObject::invokeMethod(qApp, [last] {}, Qt::QueuedConnection);
}

/// Ends the call without notifying the other side, which either knows already or was never notified.
void CallController::dismissInvitation() {
    if (currentCall)
        currentCall->end(tr("Call ended"), {});
    close();
}

void CallController::stopRinging() {
    lookingUp.reset();
    if (currentCall && currentCall->ringing)
        dismissInvitation();
}

#include "moc_CallController.cpp"
