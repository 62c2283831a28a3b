#include "Agents.h"

#include <QTimer>

namespace service {

Agents::Agents(World& world, Hub& hub, Chats& chats)
    : world(world)
    , hub(hub)
    , chats(chats) {
    chats.onPosted = [this](const Chat& chat, const Message& message) { hear(chat, message); };
}

bool Agents::hear(const Chat& chat, const Message& message) {
    if (!answer || message.role != "user" || world.accounts.find(message.author)->isAgent())
        return true;
    std::vector<QString> asked;
    for (const auto& member : chat.members)
        if (world.accounts.find(member.account)->isAgent() &&
            (!chat.isGroup() || std::ranges::count(message.mentions, member.account)))
            asked.push_back(member.account);
    if (std::ranges::any_of(asked, [this](const auto& agent) { return unreachable.contains(agent); }))
        return false;
    if (!heard.insert(message.id).second)
        return true;
    for (const auto& agent : asked) {
        QTimer::singleShot(hesitation, this, [this, agent, chat = chat.id] {
            if (const auto* room = world.chats.find(chat))
                hub.tellChat(*room, "typing.started", {{"user_id", agent}}, agent, true);
        });
        QTimer::singleShot(thought, this, [this, agent, question = message.id] { reply(agent, question); });
    }
    return true;
}

void Agents::reply(const QString& agent, const QString& id) {
    const auto* question = world.messages.find(id);
    const auto* chat = question ? world.chats.find(question->chat) : nullptr;
    if (!chat || !chat->member(agent) || question->isRecalled())
        return;
    chats.read(*chat, agent, question->sequence);
    chats.post(*chat, {.author = agent,
                       .content = textContent(answer(*world.accounts.find(agent), *question)),
                       .role = "assistant",
                       .parent = chat->isGroup() ? std::optional(id) : std::nullopt,
                       .metadata = {{"wake_source_message_id", id},
                                    {"run_request_id", question->requestId.value_or(QString())}}});
    hub.tellChat(*chat, "typing.stopped", {{"user_id", agent}}, agent, true);
}

} // namespace service
