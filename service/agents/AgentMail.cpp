#include "Areas.h"
#include "Dates.h"
#include "ManagedAgents.h"

#include <algorithm>

namespace service {

namespace {

struct MailSwitch {
    bool enabled;
};
BOOST_DESCRIBE_STRUCT(MailSwitch, (), (enabled))

QString addressOf(const Account& agent) {
    return agent.username + "@vyn.example";
}

QJsonObject mailStatus(const Service& service, const Account& agent) {
    const auto* mailbox = service.world.mailboxes.find(agent.id);
    return {{"agent_user_id", agent.id},
            {"enabled", mailbox && mailbox->enabled},
            {"issued", mailbox != nullptr},
            {"address", mailbox ? mailbox->address : addressOf(agent)}};
}

QJsonValue switchMail(Service& service, const Call& call) {
    const auto& agent = agentOf(service, call);
    const bool enabled = call.body<MailSwitch>().enabled;
    if (service.world.mailboxes.find(agent.id)) {
        service.world.mailboxes.edit(agent.id).enabled = enabled;
        return mailStatus(service, agent);
    }
    const auto address = addressOf(agent);
    for (const auto& [id, other] : service.world.mailboxes)
        if (other.address == address)
            throw Problem{409, "agent_mail_address_taken", "This address belongs to another agent.", {}};
    if (enabled)
        service.world.mailboxes.add({.id = agent.id, .address = address});
    return mailStatus(service, agent);
}

QJsonObject shownMail(const Mail& mail, bool whole) {
    QJsonArray to;
    for (const auto& address : mail.to)
        to.append(address);
    QJsonObject shown{{"id", mail.id},
                      {"subject", mail.subject},
                      {"from_address", mail.address},
                      {"from_name", mail.name},
                      {"to", to},
                      {"cc", QJsonArray()},
                      {"preview", mail.text.left(160).simplified()},
                      {"created_at", mail.created}};
    if (whole)
        shown["text"] = mail.text;
    return shown;
}

QJsonValue mailPage(const Service& service, const Call& call) {
    const auto& agent = agentOf(service, call);
    const auto* mailbox = service.world.mailboxes.find(agent.id);
    if (!mailbox)
        throw Refusal{404, "This agent has no mailbox."};
    const auto folder = call.parameter("folder");
    const auto time = dateFromIso(call.parameter("before"));
    const auto before = time ? World::stamp(*time) : QString();
    std::vector<const Mail*> found;
    for (const auto& [id, mail] : service.world.mails)
        // Include messages with exactly this time, because some of them may not have been on the previous
        // page.
        if (mail.agent == agent.id && mail.folder == folder && (before.isEmpty() || mail.created <= before))
            found.push_back(&mail);
    std::ranges::sort(found, std::greater(),
                      [](const Mail* mail) { return std::pair(mail->created, mail->id); });
    found.resize(std::min(found.size(), size_t(call.number("limit", 50, 1, 50))));
    QJsonArray messages;
    for (const auto* mail : found)
        messages.append(shownMail(*mail, false));
    return QJsonObject{{"address", mailbox->address}, {"messages", messages}};
}

QJsonValue wholeMail(const Service& service, const Call& call) {
    const auto& agent = agentOf(service, call);
    const auto* mail = service.world.mails.find(call.segment("mail"));
    if (!mail || mail->agent != agent.id)
        throw Refusal{404, "This message is gone."};
    return shownMail(*mail, true);
}

} // namespace

void serveAgentMail(Service& service) {
    auto& api = service.api;
    const QByteArray mail = "/users/me/agents/{agent}/mail";
    api.route("GET", mail, [&](const Call& call) { return mailStatus(service, agentOf(service, call)); });
    api.route("PUT", mail, [&](const Call& call) { return switchMail(service, call); });
    api.route("GET", mail + "/messages", [&](const Call& call) { return mailPage(service, call); });
    api.route("GET", mail + "/messages/{mail}", [&](const Call& call) { return wholeMail(service, call); });
}

} // namespace service
