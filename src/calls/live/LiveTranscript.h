#pragma once

#include "APIRequest.h"
#include "Failure.h"

#include <boost/describe.hpp>
#include <set>

struct LiveServerEvent;

/// What is said while a person talks with an agent, and what the agent's chat has to do for it.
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

    /// What the person asked for, as a message to the agent's chat.
    struct Request {
        QString requestId;
        /// The work that the voice has handed on.
        QString delegationId;
        int revision;
        /// The message that this one replaces, since the person went on speaking.
        std::optional<QString> parentSourceId;
        QString text;
        /// All that was said until then.
        QString context;
        std::set<QString> fragmentIds;
        /// The message that this one continues, without a word of the person.
        std::optional<QString> followUpTo;
        bool operator==(const Request&) const = default;

        APIRequest submission(const QString& room, const QString& assistant) const;
    };

    /// Whether there is something new. Throws for what makes no sense, and changes nothing then.
    bool append(const LiveServerEvent& event);
    /// Throws likewise.
    void addDelegation(const LiveServerEvent& event);

    /// None when nothing is to be sent. One that is never committed is not offered again.
    std::optional<Request> prepareNext(const QString& assistant, const QString& session);
    /// The service has stored the request as that message. Throws when it was not asked for.
    void commit(const Request& request, const QString& sourceId);

    /// The conversation, turn by turn.
    std::vector<Fragment> historyTurns() const;

private:
    struct Delegation {
        QString id;
        double offsetMs;
        /// The person's words that it has sent.
        std::set<QString> included = {};
        std::optional<QString> sourceId = {};
        std::optional<QString> followUpTo = {};
        std::optional<QString> followUpSourceId = {};
        int revision = 0;
        std::optional<Request> inFlight = {};
    };
    /// The person's words in their order.
    using Speech = std::vector<const Fragment*>;

    Speech ordered() const;
    std::vector<Speech> speeches() const;
    std::optional<Request> prepare(size_t place, const Speech& speech) const;
    std::optional<QString> workBefore(size_t place) const;
    QString context(double through) const;

    /// As they arrived.
    std::vector<Fragment> fragments;
    /// By their offsets.
    std::vector<Delegation> delegations;
};
BOOST_DESCRIBE_ENUM(LiveTranscript::Speaker, user, assistant)
