#pragma once

#include "Boxed.h"
#include "Json.h"

#include <QStringList>
#include <QUuid>
#include <map>

struct ArtifactAction;
struct ForwardedHistory;

/// What the service adds to a message besides its content.
struct MessageMetadata {
    /// The delivery to a mentioned agent: "delivered", or "held" or "delivering" while it is pending.
    struct AgentDelivery {
        std::optional<QString> status;
        bool operator==(const AgentDelivery&) const = default;
    };
    struct CreditNotice {
        struct Action {
            QString destination;
            bool operator==(const Action&) const = default;
        };
        std::vector<Action> actions;
        bool operator==(const CreditNotice&) const = default;

        bool leadsTo(QStringView destination) const;
    };
    struct Quote {
        QString kind;
        QUuid id;
        bool operator==(const Quote&) const = default;
    };
    struct InvitationLink {
        std::optional<QUuid> invitationId;
        bool operator==(const InvitationLink&) const = default;
    };
    struct LocationReference {
        QString shareId;
        bool operator==(const LocationReference&) const = default;
    };
    using AgentDeliveries = std::map<QString, AgentDelivery>;

    /// By the agent's user id.
    std::optional<AgentDeliveries> agentDelivery;
    std::optional<QString> requestId;
    std::optional<QString> source;
    std::optional<bool> isRoutineTrigger;
    std::optional<QString> runRequestId;
    std::optional<QString> companionSourceMessageId;
    std::optional<QString> wakeSourceMessageId;
    std::optional<QStringList> settledSourceMessageIds;
    /// The agent's work was blocked for billing reasons.
    bool billingBlock = false;
    std::optional<CreditNotice> failureNotice;
    std::optional<CreditNotice> creditFallbackNotice;
    Boxed<ArtifactAction> artifactAction;
    Boxed<ForwardedHistory> chatHistory;
    std::optional<QStringList> suggestions;
    std::optional<InvitationLink> groupInvitation;
    std::optional<Quote> quote;
    std::optional<LocationReference> liveLocation;

    bool operator==(const MessageMetadata&) const;
};
BOOST_DESCRIBE_STRUCT(MessageMetadata::AgentDelivery, (), (status))
BOOST_DESCRIBE_STRUCT(MessageMetadata::CreditNotice::Action, (), (destination))
BOOST_DESCRIBE_STRUCT(MessageMetadata::CreditNotice, (), (actions))
BOOST_DESCRIBE_STRUCT(MessageMetadata::Quote, (), (kind, id))
BOOST_DESCRIBE_STRUCT(MessageMetadata::InvitationLink, (), (invitationId))
BOOST_DESCRIBE_STRUCT(MessageMetadata::LocationReference, (), (shareId))

/// Skips most invalid fields instead of failing.
template <>
struct JsonCodec<MessageMetadata> {
    static MessageMetadata read(const JsonValue& value, Keys keys);
    static QJsonValue write(const MessageMetadata& metadata, Keys keys);
};
