#include "MessageFeature.h"

namespace {

/// Shows an invitation to a group instead of the text of its message.
MessageFeature::Parts invitationParts(const ShownMessage& shown) {
    const auto& metadata = shown.message->metadata;
    const auto invitation = metadata ? metadata->groupInvitation : std::nullopt;
    if (!shown.conversation.isDirect() || !invitation || !invitation->invitationId ||
        shown.message->recalled())
        return {};
    return {.replacement = {{"kind", "invitation"}, {"invitation", invitation->invitationId->toString()}}};
}

} // namespace

extern const MessageFeature invitationFeature{.parts = invitationParts};
