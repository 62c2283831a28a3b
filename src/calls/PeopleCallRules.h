#pragma once

#include "PeopleCallSignal.h"

#include <set>

/// What a signal of another device means for this one.
class PeopleCallRules {
public:
    enum class Action {
        ignore,
        ring,
        /// This device makes the offer.
        offer,
        /// It joins back, and waits for the other's offer.
        join,
        answer,
        applyAnswer,
        remoteLeft,
        declined
    };

    /// The open call that the signal meets.
    struct Call {
        PeopleCallID local;
        /// The device of the other person that it is bound to.
        std::optional<QString> remoteDevice;
        bool negotiating = false;
    };
    /// None for no open call.
    Action action(const PeopleCallSignal& signal, const std::optional<Call>& call);

    /// The caller's end of a call that another device of this account has answered.
    std::optional<PeopleCallID> answeredElsewhere(const PeopleCallSignal& signal, const QString& account);
    /// Whether it is new.
    bool remember(const PeopleCallID& id);
    /// Its next signal can ring again.
    void retryLookup(const PeopleCallID& id);

private:
    Action invitation(const PeopleCallSignal& signal);

    /// Calls that have rung here, have ended or were answered elsewhere. Their signals are repeated.
    std::set<std::pair<QString, QString>> prompted;
};
