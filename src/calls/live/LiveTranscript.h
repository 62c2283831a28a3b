#pragma once

#include "APIRequest.h"
#include "Failure.h"

#include <boost/describe.hpp>
#include <set>

struct LiveServerEvent;

/// Collects what a person and an agent say in a call, and creates the requests to the agent's chat.
class LiveTranscript {
public:
    class Failure final : public ::Failure {
    public:
        enum class Kind { invalidFragment, conflictingEvent, invalidDelegation, unknownRequest };
        explicit Failure(Kind kind)
            : kind(kind) {}
        QString description() const override;
        int code() const override { return int(kind); }

        Kind kind;
    };

    enum class Speaker { user, assistant };
    /// A piece of speech, or a turn made of several. Times are milliseconds since the session began.
    struct Fragment {
        QString id;
        Speaker speaker;
        QString text;
        double startMs;
        double endMs;
        bool operator==(const Fragment&) const = default;
    };

    /// What the person has asked for, as a message to the agent's chat.
    struct Request {
        QString requestId;
        /// The id of the delegation for which it is sent.
        QString delegationId;
        int revision;
        /// The id of the message that this one replaces, because the person has added something.
        std::optional<QString> parentSourceId;
        QString text;
        /// The transcript up to the delegation.
        QString context;
        std::set<QString> fragmentIds;
        /// The id of the message that this one continues, if the person has said nothing for this delegation.
        std::optional<QString> followUpTo;
        bool operator==(const Request&) const = default;

        APIRequest submission(const QString& conversation, const QString& assistant) const;
    };

    /// Adds a piece of speech, and returns whether it is new. If the event is invalid, this throws and
    /// changes nothing.
    bool append(const LiveServerEvent& event);
    /// Adds a delegation. If the event is invalid, this throws and changes nothing.
    void addDelegation(const LiveServerEvent& event);

    /// Returns the next request to be sent, if any. Call `commit` or `fail` for each of them: the delegation
    /// has no other request until then.
    std::optional<Request> prepareNext(const QString& assistant, const QString& session);
    /// Call this when the service has stored the request as the message `sourceId`. Throws if the request
    /// isn't pending.
    void commit(const Request& request, const QString& sourceId);
    /// Call this when it isn't known whether the service has stored the request. It isn't sent again, unless
    /// the person adds something.
    void fail(const Request& request);

    /// Returns the conversation with one fragment for each turn.
    std::vector<Fragment> historyTurns() const;

private:
    struct Delegation {
        QString id;
        double offsetMs;
        /// The ids of the person's fragments in the last request for this delegation.
        std::set<QString> included = {};
        std::optional<QString> sourceId = {};
        /// The id of the message that this delegation continues. It is only asked to continue once.
        std::optional<QString> followUpTo = {};
        int revision = 0;
        std::optional<Request> inFlight = {};
    };
    /// Fragments, sorted by time.
    using Speech = std::vector<const Fragment*>;

    Speech ordered() const;
    std::vector<Speech> speeches() const;
    std::optional<Request> prepare(size_t place, const Speech& speech) const;
    std::vector<Delegation>::iterator pending(const Request& request);
    std::optional<QString> workBefore(size_t place) const;
    QString context(double through) const;

    /// In the order in which they have arrived.
    std::vector<Fragment> fragments;
    /// Sorted by `offsetMs`.
    std::vector<Delegation> delegations;
};
BOOST_DESCRIBE_ENUM(LiveTranscript::Speaker, user, assistant)
