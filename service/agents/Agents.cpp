#include "Agents.h"

#include "Decisions.h"

#include <QRegularExpression>
#include <QTimer>

namespace service {

Agents::Agents(World& world, Hub& hub, Chats& chats, Notices& notices)
    : world(world)
    , hub(hub)
    , chats(chats)
    , notices(notices) {
    chats.onPosted = [this](const Chat& chat, const Message& message) { deliverToAgents(chat, message); };
}

bool Agents::deliverToAgents(const Chat& chat, const Message& message) {
    if (message.role != "user" || message.type() == "tickle" || message.type() == "voice_transcript" ||
        world.accounts.find(message.author)->isAgent())
        return true;
    std::vector<QString> asked;
    for (const auto& member : chat.members)
        if (listens(member.account, chat, message))
            asked.push_back(member.account);
    if (chat.isGroup())
        for (const auto& agent : asked)
            noteDelivery(message, agent);
    if (!answer)
        return true;
    bool received = true;
    for (const auto& agent : asked) {
        if (!isReachable(agent)) {
            // An agent that is still being set up reads the message afterwards.
            received = received && world.placeOf(agent).setup == "setting_up";
            continue;
        }
        begin(agent, message);
    }
    return received;
}

void Agents::begin(const QString& agent, const Message& message) {
    if (!heard.insert({message.id, agent}).second)
        return;
    QTimer::singleShot(hesitation, this, [this, agent, chat = message.chat] {
        if (const auto* conversation = world.chats.find(chat))
            hub.notifyChat(*conversation, "typing.started", {{"user_id", agent}}, agent, true);
    });
    QTimer::singleShot(thinkingTime, this, [this, agent, question = message.id] { reply(agent, question); });
}

void Agents::deliverHeldMessages(const QString& agent) {
    const auto assistant = *world.accounts.find(agent)->assistant;
    std::vector<const Message*> held;
    for (const auto& [id, message] : world.messages)
        if (message.metadata["agent_delivery"][assistant]["status"] == "held" &&
            listens(agent, *world.chats.find(message.chat), message))
            held.push_back(&message);
    std::ranges::sort(held, {}, &Message::created);
    for (const auto* message : held) {
        noteDelivery(*message, agent);
        if (answer)
            begin(agent, *message);
    }
}

void Agents::deliverAgainLater(const QString& agent, const Message& message) {
    heard.erase({message.id, agent});
    if (world.chats.find(message.chat)->isGroup())
        noteDelivery(message, agent);
}

bool Agents::isReachable(const QString& agent) const {
    return !unreachable.contains(agent) && world.isReachable(agent);
}

bool Agents::listens(const QString& agent, const Chat& chat, const Message& message) const {
    const auto& account = *world.accounts.find(agent);
    if (!account.isAgent() || world.isBlocked(agent, message.author) ||
        (chat.isGroup() && !std::ranges::count(message.mentions, agent)))
        return false;
    // A paused agent only reads messages from its owner, in the chat between the two.
    return !world.policyOf(agent).paused || (!chat.isGroup() && message.author == account.owner);
}

void Agents::say(const QString& agent, const QString& chat, const QString& text) {
    QTimer::singleShot(thinkingTime, this, [this, agent, chat, text] {
        if (const auto* conversation = world.chats.find(chat); conversation && conversation->member(agent))
            chats.post(*conversation, {.author = agent, .content = textContent(text), .role = "assistant"});
    });
}

const Message& Agents::ask(const Chat& chat, Chats::Draft question) {
    const auto& message = chats.post(chat, std::move(question));
    if (const auto decision = decisionOf(message); decision["status"] == "pending") {
        const auto title = decision["title"].toString(), owner = decision["creator_user_id"].toString();
        notices.add({.account = owner,
                     .source = "activity",
                     .subject = message.id,
                     .title = world.accounts.find(message.author)->name,
                     .body = title.isEmpty() ? decision["question"].toString() : title,
                     .created = message.created,
                     // An owner who isn't a member of the chat can't open it.
                     .chat = chat.member(owner) ? std::optional(chat.id) : std::nullopt,
                     .data = {{"type", "agent_ask"}}});
        if (onAsked)
            onAsked(message);
    }
    return message;
}

void Agents::noteDelivery(const Message& message, const QString& agent) {
    auto& metadata = world.messages.edit(message.id).metadata;
    auto delivery = metadata["agent_delivery"].toObject();
    delivery[*world.accounts.find(agent)->assistant] =
        QJsonObject{{"status", isReachable(agent) ? "delivered" : "held"}};
    metadata["agent_delivery"] = delivery;
}

const Media* Agents::fileAskedFor(const QString& agent, const Message& question) const {
    static const QRegularExpression form(
        "Please share the file at (.+) here as a private chat attachment so I can open it\\.$");
    const auto name = form.match(textOf(question)).captured(1).section('/', -1);
    const auto file = std::ranges::find_if(world.media, [&](const auto& entry) {
        return entry.second.owner == agent && entry.second.name == name;
    });
    return file == world.media.end() ? nullptr : &file->second;
}

void Agents::reply(const QString& agent, const QString& id) {
    const auto* question = world.messages.find(id);
    const auto* chat = question ? world.chats.find(question->chat) : nullptr;
    if (!chat || !chat->member(agent) || question->isRecalled())
        return;
    if (!isReachable(agent))
        return deliverAgainLater(agent, *question);
    chats.read(*chat, agent, question->sequence);
    const auto& account = *world.accounts.find(agent);
    if (handOver && handOver(account, *question))
        return;
    std::optional<Chats::Draft> draft;
    if (const auto* file = fileAskedFor(agent, *question))
        draft = Chats::Draft{.content = mediaContent("file", *file)};
    else if (act)
        draft = act(account, *question);
    if (!draft)
        draft = Chats::Draft{.content = textContent(answer(account, *question))};
    draft->author = agent;
    answerTo(*question, std::move(*draft));
}

void Agents::answerTo(const Message& question, Chats::Draft answer) {
    const auto& chat = *world.chats.find(question.chat);
    const auto agent = answer.author;
    answer.role = "assistant";
    if (chat.isGroup())
        answer.parent = question.id;
    answer.metadata["wake_source_message_id"] = question.id;
    answer.metadata["run_request_id"] = question.requestId.value_or(QString());
    const auto& message = ask(chat, std::move(answer));
    hub.notifyChat(chat, "typing.stopped", {{"user_id", agent}}, agent, true);
    if (onReplied)
        onReplied(question, message);
}

} // namespace service
