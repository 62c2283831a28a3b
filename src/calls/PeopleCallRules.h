#pragma once

#include "PeopleCallSignal.h"

#include <set>

/// Determines what this device has to do when another device sends a signal.
class PeopleCallRules {
public:
    enum class Action {
        ignore,
        ring,
        /// This device makes the offer.
        offer,
        /// This device sends a join signal back, and waits for the other device's offer.
        join,
        answer,
        applyAnswer,
        remoteLeft,
        declined
    };

    /// The current call when the signal arrives.
    struct Call {
        PeopleCallID local;
        /// The id of the other person's device to which the call is bound.
        std::optional<QString> remoteDevice;
        bool negotiating = false;
    };
    /// `call` is the current call, if there is one.
    Action action(const PeopleCallSignal& signal, const std::optional<Call>& call);

    /// If the signal shows that another device of this account has answered a call, returns the caller's end
    /// of it.
    std::optional<PeopleCallID> answeredElsewhere(const PeopleCallSignal& signal, const QString& account);
    /// Returns whether the call is new.
    bool remember(const PeopleCallID& id);
    /// Forgets the call, so that its next signal can make it ring.
    void retryLookup(const PeopleCallID& id);

private:
    Action invitation(const PeopleCallSignal& signal);

    /// Calls that have rung here, have ended or were answered elsewhere. Their signals are repeated, but must
    /// not ring again.
    std::set<std::pair<QString, QString>> prompted;
};
