#include "MessageMetadata.h"

#include "ArtifactAction.h"
#include "ForwardedHistory.h"

#include <algorithm>

bool MessageMetadata::operator==(const MessageMetadata&) const = default;

bool MessageMetadata::CreditNotice::leadsTo(QStringView destination) const {
    return std::ranges::any_of(actions,
                               [&](const Action& action) { return action.destination == destination; });
}

MessageMetadata JsonCodec<MessageMetadata>::read(const JsonValue& value, Keys keys) {
    const JsonReader reader(value, keys);
    const auto readInto = [&reader](auto& field, const char* name) {
        field = reader.readable<typename std::remove_reference_t<decltype(field)>::value_type>(name);
    };
    MessageMetadata metadata;
    readInto(metadata.agentDelivery, "agentDelivery");
    metadata.requestId = reader.optional<QString>("requestId");
    metadata.source = reader.optional<QString>("source");
    metadata.isRoutineTrigger = reader.optional<bool>("isRoutineTrigger");
    readInto(metadata.runRequestId, "runRequestId");
    readInto(metadata.companionSourceMessageId, "companionSourceMessageId");
    readInto(metadata.wakeSourceMessageId, "wakeSourceMessageId");
    readInto(metadata.settledSourceMessageIds, "settledSourceMessageIds");
    metadata.billingBlock = reader.has("billingBlock");
    readInto(metadata.failureNotice, "failureNotice");
    readInto(metadata.creditFallbackNotice, "creditFallbackNotice");
    metadata.artifactAction = reader.readable<ArtifactAction>("artifactAction");
    metadata.chatHistory = reader.optional<ForwardedHistory>("chatHistory");
    readInto(metadata.suggestions, "suggestions");
    readInto(metadata.groupInvitation, "groupInvitation");
    readInto(metadata.quote, "quote");
    readInto(metadata.liveLocation, "liveLocation");
    return metadata;
}

QJsonValue JsonCodec<MessageMetadata>::write(const MessageMetadata& metadata, Keys keys) {
    JsonWriter writer(keys);
    writer.set("agentDelivery", metadata.agentDelivery);
    writer.set("requestId", metadata.requestId);
    writer.set("source", metadata.source);
    writer.set("isRoutineTrigger", metadata.isRoutineTrigger);
    writer.set("runRequestId", metadata.runRequestId);
    writer.set("companionSourceMessageId", metadata.companionSourceMessageId);
    writer.set("wakeSourceMessageId", metadata.wakeSourceMessageId);
    writer.set("settledSourceMessageIds", metadata.settledSourceMessageIds);
    if (metadata.billingBlock)
        writer.set("billingBlock", QJsonObject());
    writer.set("failureNotice", metadata.failureNotice);
    writer.set("creditFallbackNotice", metadata.creditFallbackNotice);
    writer.set("artifactAction", metadata.artifactAction);
    writer.set("chatHistory", metadata.chatHistory);
    writer.set("suggestions", metadata.suggestions);
    writer.set("groupInvitation", metadata.groupInvitation);
    writer.set("quote", metadata.quote);
    writer.set("liveLocation", metadata.liveLocation);
    return writer.object;
}
