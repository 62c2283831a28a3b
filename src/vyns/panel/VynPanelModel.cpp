#include "VynPanelModel.h"

#include "Clock.h"
#include "Conversation.h"
#include "Membership.h"

namespace {

std::optional<VynIdentity> agentOf(const Conversation* conversation) {
    const auto* const details = conversation ? &conversation->membership.details.value() : nullptr;
    if (!details || !*details)
        return std::nullopt;
    const Chat& chat = conversation->chat;
    const auto agent = (*details)->vyn(chat, conversation->accountID());
    if (!agent)
        return std::nullopt;
    const auto& assistant = (*details)->assistantId ? (*details)->assistantId : chat.assistantId;
    return VynIdentity{.id = *assistant, .chat = chat.conversationId, .agent = agent->id};
}

} // namespace

void VynPanelModel::begin() {
    own = makeSharedDeletedLater<VynInfoModel>(store->session, agentOf(conversation));
    own->page = this;
    own->contacts.onChange(this, &VynPanelModel::readAhead);
    info = own.get();
    own->startReload();
}

/// Waits a moment, so that nothing is loaded if the person leaves the agent immediately.
void VynPanelModel::readAhead() {
    reading.reset();
    if (info->contacts)
        reading = scope.start([info = own]() -> Task<> {
            co_await sleepFor(150ms);
            co_await info->prepareAccess();
        });
}

#include "moc_VynPanelModel.cpp"
