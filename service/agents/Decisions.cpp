#include "Decisions.h"

#include "Areas.h"
#include "Service.h"

#include <QJsonDocument>

namespace service {

namespace {

struct Choice {
    std::optional<QString> optionId;
    std::optional<int> version;
    std::optional<std::vector<QString>> optionIds;
    std::optional<QString> text;
};
BOOST_DESCRIBE_STRUCT(Choice, (), (optionId, version, optionIds, text))

/// Returns a message that asks for a decision. The person who is asked may answer it even if they can't see
/// the message, because the agent is still waiting.
const Message& questionOf(const Service& service, const Call& call) {
    const auto id = call.segment("message");
    const auto* asked = service.world.messages.find(id);
    const bool isAsked = asked && decisionOf(*asked)["creator_user_id"] == call.caller.id;
    const auto& message = isAsked ? *asked : service.chats.message(id, call.caller.id);
    if (!decisionOf(message).contains("question"))
        throw Refusal{404, "This message asks nothing."};
    return message;
}

QJsonObject answered(const Service& service, const Message& message) {
    return {{"message_id", message.id},
            {"conversation_id", message.chat},
            {"content", service.wire.content(message)}};
}

QString labelOf(const QJsonObject& decision, const QString& option) {
    for (const QJsonValue known : decision["options"].toArray())
        if (known["id"] == option)
            return known["label"].toString();
    throw Refusal{400, "There is no such option."};
}

QJsonObject answerFrom(const QJsonObject& decision, const Choice& choice) {
    if (decision["kind"] == "approval") {
        if (!choice.optionId || choice.version || choice.optionIds || choice.text)
            throw Refusal{400, "An approval takes one option."};
        return {{"option_id", *choice.optionId}, {"label", labelOf(decision, *choice.optionId)}};
    }
    if (choice.optionId || choice.version != decision["version"].toInt())
        throw Refusal{409, "The question has changed."};
    if (choice.text && !choice.optionIds && !choice.text->trimmed().isEmpty())
        return {{"text", *choice.text}};
    if (choice.text || !choice.optionIds || choice.optionIds->empty() ||
        (choice.optionIds->size() > 1 && !decision["multiple"].toBool()))
        throw Refusal{400, "Choose an option or write an answer."};
    for (const auto& option : *choice.optionIds)
        labelOf(decision, option);
    return {{"option_ids", toJson(*choice.optionIds)}};
}

/// Sends the email that the details contain. Returns false if the agent has no mailbox, or it is turned off.
bool sendMail(World& world, const Account& agent, const QString& details) {
    const auto* mailbox = world.mailboxes.find(agent.id);
    const auto mail = QJsonDocument::fromJson(details.mid(details.indexOf('{')).toUtf8())["parameters"];
    if (!mailbox || !mailbox->enabled || !mail.isObject())
        return false;
    world.mails.add({.id = newId(),
                     .agent = agent.id,
                     .folder = "sent",
                     .address = mailbox->address,
                     .name = agent.name,
                     .to = {mail["to"].toString()},
                     .subject = mail["subject"].toString(),
                     .text = mail["body"].toString(),
                     .created = world.stamp()});
    return true;
}

/// Immediately does what the owner has approved.
void carryOut(Service& service, const Message& message, QJsonObject& decision, bool always) {
    const auto agent = message.author;
    if (const auto grant = decision.value("integration_grant").toObject(); !grant.isEmpty())
        service.world.grant(agent, grant["provider"].toString(), true);
    if (const auto contact = decision.value("contact_action").toObject(); contact["action"] == "send")
        service.contacts.ask(agent, contact["user_id"].toString());
    if (always && decision.contains("contact_action")) {
        auto policy = service.world.policyOf(agent);
        policy.manageContactRequests = true;
        ++policy.version;
        service.world.policies.add(policy);
    }
    if (auto action = decision.value("protected_action").toObject();
        action.value("run_on_approval").toBool()) {
        const bool isSent =
            action["action"] != "agent_mail.send" ||
            sendMail(service.world, *service.world.accounts.find(agent), decision["details"].toString());
        action["result"] = QJsonObject{{"status", isSent ? "sent" : "not_sent"}};
        decision["protected_action"] = action;
    }
}

QJsonValue answer(Service& service, const Call& call) {
    const auto& message = questionOf(service, call);
    const auto decision = decisionOf(message);
    if (decision["creator_user_id"] != call.caller.id)
        throw Refusal{403, "Somebody else is asked."};
    const auto expires = decision.value("expires_at").toString();
    if (decision["status"] != "pending" || (!expires.isEmpty() && expires <= service.world.stamp()))
        throw Refusal{409, "This has been answered already."};
    decide(service, message, answerFrom(decision, call.body<Choice>()));
    return answered(service, message);
}

} // namespace

QJsonObject decisionOf(const Message& message) {
    return message.type() == "agent_ask" ? message.content : message.content["owner_question"].toObject();
}

void decide(Service& service, const Message& message, const QJsonObject& answer) {
    auto decision = decisionOf(message);
    const auto owner = decision["creator_user_id"].toString();
    decision["answer"] = answer;
    decision["status"] = "answered";
    if (const auto option = answer["option_id"].toString(); option.startsWith("approve"))
        carryOut(service, message, decision, option == "approve_always");
    service.chats.change(message, [&](Message& changed) {
        if (changed.type() == "agent_ask")
            changed.content = decision;
        else
            changed.content["owner_question"] = decision;
    });
    service.notices.markRead(owner, "activity", message.id);
    service.hub.sendEvent({owner}, "agent.ask.updated",
                          {{"conversation_id", message.chat}, {"message_id", message.id}});
    if (service.agents.onAnswered)
        service.agents.onAnswered(message);
}

void serveDecisions(Service& service) {
    service.api.route("GET", "/messages/{message}/ask",
                      [&](const Call& call) { return answered(service, questionOf(service, call)); });
    service.api.route("POST", "/messages/{message}/ask/answer",
                      [&](const Call& call) { return answer(service, call); });
}

} // namespace service
