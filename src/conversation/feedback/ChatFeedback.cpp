#include "ChatFeedback.h"

#include "APIRequest.h"
#include "Characters.h"
#include "ChatHistory.h"
#include "Membership.h"
#include "MessageSummary.h"
#include "NetworkError.h"
#include "ServiceText.h"

#include <algorithm>

namespace {

using Recipient = ChatFeedback::Recipient;
using Member = ChatDetails::Member;

struct Participant {
    QUuid assistantId;
    std::optional<Person> agentUser;
};
BOOST_DESCRIBE_STRUCT(Participant, (), (assistantId, agentUser))

struct PublicAssistant {
    QUuid id;
};
BOOST_DESCRIBE_STRUCT(PublicAssistant, (), (id))

struct Profile : Person {
    std::optional<PublicAssistant> publicAssistant;
};
BOOST_DESCRIBE_STRUCT(Profile, (Person), (publicAssistant))

bool contains(const auto& list, const QString& value, auto field) {
    return std::ranges::find(list, value, field) != list.end();
}

bool isUuid(const QString& id) {
    return !QUuid::fromString(id).isNull();
}

/// Collects the agents that are involved in a message.
class Recipients {
public:
    Recipients(Conversation& conversation, const ChatDetails& details)
        : conversation(conversation)
        , details(details) {}

    /// These functions return whether the agent can receive a report, even if it had been added before.
    bool add(const Person& person) {
        const bool isAgent = person.kind == u"agent" || person.userType == 1;
        if (!isAgent || person.id == conversation.accountID() || !isUuid(person.id))
            return false;
        found.insert_or_assign(person.id, person.name());
        return true;
    }
    bool add(const Member& member) {
        return member.user && member.user->id == member.userId && add(*member.user);
    }
    bool addAuthor(const ChatMessage& message) {
        const auto* const member = details.member(message.author.user.id);
        return member && member->user ? add(*member) : add(message.author.user);
    }
    std::vector<Recipient> byName() const {
        std::vector<Recipient> list;
        for (const auto& [id, name] : found)
            list.push_back({id, name});
        std::ranges::stable_sort(list, textBefore, &Recipient::name);
        return list;
    }

private:
    Conversation& conversation;
    const ChatDetails& details;
    std::map<QString, QString> found;
};

bool canBeReported(const ChatMessage& message, const QString& chat) {
    return message.conversationId == chat && isUuid(message.messageId) && message.sequenceId >= 1 &&
           message.visible() && !message.recalled() && message.content.contentType != u"activity" &&
           (message.author.role == u"user" || message.author.role == u"assistant");
}

std::set<QUuid> assistantsOf(const ChatMessage& message) {
    std::set<QUuid> assistants;
    if (message.metadata && message.metadata->agentDelivery)
        for (const auto& [id, state] : *message.metadata->agentDelivery)
            if (const auto assistant = QUuid::fromString(id); !assistant.isNull())
                assistants.insert(assistant);
    return assistants;
}

/// Removes the assistant from `pending` if `add` finds its account.
void addRecipient(std::set<QUuid>& pending, const QUuid& assistant, auto add) {
    if (pending.contains(assistant) && add())
        pending.erase(assistant);
}

} // namespace

std::optional<ChatFeedback> ChatFeedback::about(Conversation& conversation, const ChatMessage* message,
                                                const Agents& recovered) {
    const auto& details = conversation.membership.details.value();
    const auto& account = conversation.accountID();
    const bool isGroup = conversation.chat.value().type == u"group";
    if (!conversation.session.token() || conversation.accessDenied || !details ||
        details->id != conversation.id() || !isUuid(conversation.id()) ||
        (!isGroup && !conversation.isDirect()))
        return std::nullopt;
    const auto* const own = details->member(account);
    if (own && own->user && own->user->showsVynBadge())
        return std::nullopt;

    std::vector<Member> others;
    std::ranges::copy_if(conversation.membership.members(), std::back_inserter(others),
                         [&](const Member& member) { return member.userId != account; });
    const bool isPair = !isGroup && others.size() == 1;
    Recipients recipients(conversation, *details);
    ChatFeedback target{.account = account, .chat = conversation.id(), .recovered = recovered};
    if (!message) {
        if (isPair)
            recipients.add(others.front());
    } else if (!canBeReported(*message, conversation.id())) {
        return std::nullopt;
    } else if (message->isOwn(account)) {
        const auto mentions = message->mentions.value_or(std::vector<ChatMessage::Mention>());
        for (const auto& member : others)
            if (isPair || (isGroup && contains(mentions, member.userId, &ChatMessage::Mention::userId)))
                recipients.add(member);
        if (isGroup)
            target.pending = assistantsOf(*message);
        if (!target.pending.empty())
            for (const auto& row : conversation.history.loadedRows())
                if (row->author.role == u"assistant" && row->author.assistant && row->author.assistant->id)
                    addRecipient(target.pending, QUuid::fromString(*row->author.assistant->id),
                                 [&] { return recipients.addAuthor(*row); });
        for (const auto& [assistant, person] : recovered)
            addRecipient(target.pending, assistant, [&] { return recipients.add(person); });
    } else {
        recipients.addAuthor(*message);
    }
    target.recipients = recipients.byName();
    if (target.recipients.empty() && target.pending.empty())
        return std::nullopt;
    if (message) {
        target.message = message->messageId;
        target.preview = firstCharacters(plainLine(message->preview()), 250);
    }
    return target;
}

bool ChatFeedback::has(const QString& recipient) const {
    return contains(recipients, recipient, &Recipient::id);
}

bool ChatFeedback::isCurrent(Conversation& conversation, const std::optional<QString>& recipient) const {
    if (!conversation.session.token() || conversation.accountID() != account || conversation.id() != chat ||
        conversation.accessDenied)
        return false;
    const auto loaded = message ? conversation.history.loadedMessage(*message) : std::nullopt;
    if (message && !loaded)
        return false;
    const auto fresh = about(conversation, loaded ? &**loaded : nullptr, recovered);
    if (!fresh)
        return false;
    if (recipient)
        return has(*recipient) && fresh->has(*recipient);
    return message || std::ranges::equal(fresh->recipients, recipients, {}, &Recipient::id, &Recipient::id);
}

Task<ChatFeedback> resolved(Conversation& conversation, ChatFeedback target) {
    const auto unavailable = [] { return NetworkError(NetworkError::Kind::unavailable); };
    if (!target.isCurrent(conversation))
        throw unavailable();
    const auto message = target.message ? conversation.history.loadedMessage(*target.message) : std::nullopt;
    if (target.pending.empty() || !message)
        co_return target;

    ChatFeedback::Agents found;
    const auto participants = co_await conversation.session.read<std::vector<Participant>>(
        APIRequest("/conversations/" + pathSegment(target.chat) + "/agents", HTTPMethod::get));
    for (const auto& [assistant, person] : participants)
        if (!person)
            found.erase(assistant);
        else if (target.pending.contains(assistant))
            found.insert_or_assign(assistant, *person);

    std::set<QString> mentioned;
    for (const auto& mention : (*message)->mentions.value_or(std::vector<ChatMessage::Mention>()))
        mentioned.insert(mention.userId);
    for (const auto& user : mentioned) {
        const auto& details = conversation.membership.details.value();
        if (found.size() == target.pending.size())
            break;
        if ((details && details->member(user)) || !isUuid(user) || user == target.account)
            continue;
        const auto profile = co_await conversation.session.read<Profile>(
            APIRequest("/users/" + pathSegment(user), HTTPMethod::get));
        const auto& assistant = profile.publicAssistant;
        if (QUuid::fromString(profile.id) == QUuid::fromString(user) && assistant &&
            target.pending.contains(assistant->id))
            found.try_emplace(assistant->id, profile);
    }

    const auto present = conversation.history.loadedMessage(*target.message);
    if (!target.isCurrent(conversation) || !present)
        throw unavailable();
    auto settled = ChatFeedback::about(conversation, &**present, found);
    if (!settled || settled->recipients.empty())
        throw unavailable();
    co_return *settled;
}
