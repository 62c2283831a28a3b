#include "PeopleCallRules.h"

namespace {

constexpr size_t maxRemembered = 512;

std::pair<QString, QString> keyOf(const PeopleCallID& id) {
    return {id.conversationID, id.deviceID};
}

} // namespace

PeopleCallRules::Action PeopleCallRules::action(const PeopleCallSignal& signal,
                                                const std::optional<Call>& call) {
    if (!call)
        return invitation(signal);
    const auto& device = signal.sender.deviceID;
    if ((signal.toDeviceID && signal.toDeviceID != call->local.deviceID) ||
        signal.sender.conversationID != call->local.conversationID || device == call->local.deviceID ||
        (call->remoteDevice && device != call->remoteDevice))
        return Action::ignore;
    switch (signal.kind) {
    case PeopleCallSignal::Kind::join:
        remember(signal.sender);
        // Both ends compare the same two ids, so exactly one of them makes the offer.
        return call->negotiating               ? Action::ignore
               : call->local.deviceID < device ? Action::offer
                                               : Action::join;
    case PeopleCallSignal::Kind::offer:
        return call->negotiating ? Action::ignore : Action::answer;
    case PeopleCallSignal::Kind::answer:
        return call->negotiating ? Action::applyAnswer : Action::ignore;
    case PeopleCallSignal::Kind::leave:
        return call->remoteDevice ? Action::remoteLeft : Action::ignore;
    case PeopleCallSignal::Kind::decline:
        return call->remoteDevice || call->negotiating ? Action::ignore : Action::declined;
    }
    return Action::ignore;
}

PeopleCallRules::Action PeopleCallRules::invitation(const PeopleCallSignal& signal) {
    using enum PeopleCallSignal::Kind;
    if (signal.toDeviceID || (signal.kind != join && signal.kind != leave))
        return Action::ignore;
    const bool isNew = remember(signal.sender);
    return signal.kind == join && isNew ? Action::ring : Action::ignore;
}

std::optional<PeopleCallID> PeopleCallRules::answeredElsewhere(const PeopleCallSignal& signal,
                                                               const QString& account) {
    using enum PeopleCallSignal::Kind;
    // If both people call each other at the same moment, the first signal to the caller's device may be an
    // offer instead of a join.
    if (signal.userID != account || (signal.kind != join && signal.kind != offer) || !signal.toDeviceID)
        return std::nullopt;
    const PeopleCallID caller{signal.sender.conversationID, *signal.toDeviceID};
    remember(caller);
    return caller;
}

bool PeopleCallRules::remember(const PeopleCallID& id) {
    if (prompted.size() > maxRemembered)
        prompted.clear();
    return prompted.insert(keyOf(id)).second;
}

void PeopleCallRules::retryLookup(const PeopleCallID& id) {
    prompted.erase(keyOf(id));
}
