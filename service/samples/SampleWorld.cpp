#include "SampleWorld.h"

#include "AgentActs.h"
#include "AgentAnswers.h"
#include "ArtifactPages.h"
#include "Automations.h"
#include "Decisions.h"
#include "SampleAreas.h"
#include "SampleCalls.h"
#include "SampleTranslations.h"
#include "Service.h"

#include <QTimer>
#include <cmath>
#include <numbers>

namespace service {

using namespace std::chrono_literals;

namespace {

/// Gives a new person an agent that says hello, some credits, and two contact requests.
void welcome(Service& service, const Account& person) {
    const auto& atlas = *service.world.accountNamed("atlas");
    const auto& agent = service.world.accounts.add({.id = newId(),
                                                    .name = atlas.name,
                                                    .username = "atlas-" + person.username,
                                                    .picture = atlas.picture,
                                                    .bio = atlas.bio,
                                                    .owner = person.id,
                                                    .assistant = newId()});
    service.world.settings.add({.id = person.id, .primaryAssistantId = agent.assistant});
    service.world.credits.add({.id = newId(),
                               .account = person.id,
                               .type = "grant_new_user_bonus",
                               .amount = 2000,
                               .created = service.world.stamp()});
    for (const auto* name : {"maya", "ines"})
        if (const auto* known = service.world.accountNamed(name))
            service.contacts.ask(known->id, person.id);
    const auto& chat = service.chats.direct(person.id, agent.id);
    service.chats.post(
        chat, {.author = agent.id,
               .content = textContent("Hello " + person.name.section(' ', 0, 0) +
                                      "! I’m Atlas. What shall we do first?"),
               .role = "assistant",
               .metadata = {{"source", "signup_agent_opening"},
                            {"suggestions",
                             QJsonArray{"Plan my week", "Find a train to Hamburg", "Write an email"}}}});
}

/// Sample people who are online read new messages after a moment.
void read(Service& service, const Chat& chat, const Message& message) {
    for (const auto& member : chat.members) {
        const auto& account = *service.world.accounts.find(member.account);
        if (account.present && account.id != message.author && service.hub.channels(account.id).empty())
            QTimer::singleShot(2500ms, &service.agents,
                               [&service, chat = chat.id, reader = account.id, message = message.sequence] {
                                   if (const auto* conversation = service.world.chats.find(chat);
                                       conversation && conversation->member(reader))
                                       service.chats.read(*conversation, reader, message);
                               });
    }
}

/// Updates an agent's page after somebody has chosen something on it.
void revise(Service& service, const Message& choice) {
    const auto action = choice.metadata["artifact_action"].toObject();
    if (!service.world.artifacts.find(action["artifact_id"].toString()))
        return;
    auto& page = service.world.artifacts.edit(action["artifact_id"].toString());
    ++page.revision;
    page.html = donePage(page.title, action["action"].toString() + ": done.");
    service.hub.notifyChat(*service.world.chats.find(page.chat), "artifact.updated",
                           {{"artifact_id", page.id}});
}

/// Sample people accept contact requests after a moment.
void befriend(Service& service, const ContactRequest& request) {
    QTimer::singleShot(5s, &service.agents, [&service, id = request.id] {
        const auto* open = service.world.contactRequests.find(id);
        if (open && open->isOpen() && isPlayed(service, open->target))
            service.contacts.close(*open, "approved");
    });
}

/// Sample people answer questions of their agents with the first option.
void choose(Service& service, const Message& message) {
    QTimer::singleShot(5s, &service.agents, [&service, id = message.id] {
        const auto* question = service.world.messages.find(id);
        const auto decision = question ? decisionOf(*question) : QJsonObject();
        const auto options = decision["options"].toArray();
        if (decision["status"] == "pending" && decision["kind"] != "approval" && !options.isEmpty() &&
            isPlayed(service, decision["creator_user_id"].toString()))
            decide(service, *question, {{"option_ids", QJsonArray{options[0]["id"]}}});
    });
}

void takeOver(Service& service, const Chat& chat) {
    QTimer::singleShot(5s, &service.agents, [&service, id = chat.id] {
        const auto* group = service.world.chats.find(id);
        const auto transfer = group ? group->metadata["ownership_transfer"].toObject() : QJsonObject();
        const auto newOwner = transfer["new_owner_id"].toString();
        if (!newOwner.isEmpty() && isPlayed(service, newOwner))
            service.groups.transferOwnership(*group, newOwner);
    });
}

/// People who share their location walk in a circle while somebody has the chat open.
void walk(Service& service) {
    std::vector<QString> walkers;
    for (const auto& [id, share] : service.world.locations)
        walkers.push_back(id);
    for (const auto& id : walkers) {
        auto& share = service.world.locations.edit(id);
        // Extend the share at each start of the service, so that it never expires.
        share.expires = service.world.stamp(8h);
        auto* const steps = new QTimer(&service.agents);
        QObject::connect(steps, &QTimer::timeout, [&service, id, start = share, step = 0]() mutable {
            const auto* chat = service.world.chats.find(start.chat);
            if (!service.world.locations.find(id) || !chat || !service.hub.isWatched(*chat))
                return;
            constexpr double radius = 0.0008, steps = 40;
            const double angle = ++step / steps * 2 * std::numbers::pi;
            service.locations.move(id, {start.latitude + radius * std::sin(angle),
                                        start.longitude + radius * (1 - std::cos(angle)), start.accuracy});
        });
        steps->start(10s);
    }
}

} // namespace

bool isPlayed(const Service& service, const QString& account) {
    return std::ranges::none_of(service.world.tokens, [&](const auto& entry) {
        return entry.second.account == service.contacts.responsibleAccount(account);
    });
}

void populate(Service& service) {
    if (service.world.accounts.size() == 0) {
        makeSamplePeople(service);
        makeSampleAgents(service);
        makeSamplePosts(service);
        makeSampleChats(service);
        makeSampleNotices(service);
    }
    if (service.world.relations.size() == 0)
        makeSampleContacts(service);
    if (service.world.posts.size() == 0)
        makeSamplePosts(service);
    if (service.world.mails.size() == 0)
        makeSampleAgentWork(service);
    if (service.world.vault.size() == 0)
        makeSampleVault(service);
    if (service.world.library.size() == 0)
        makeSampleLibrary(service);
    if (service.world.accounts.size() < 1000)
        makeSampleCrowd(service);
    service.welcome = [&service](const Account& person) { welcome(service, person); };
    auto* const calls = new SampleCalls(service);
    service.chats.onPosted = [&service, calls](const Chat& chat, const Message& message) {
        service.agents.deliverToAgents(chat, message);
        read(service, chat, message);
        calls->read(chat, message);
    };
    service.agents.answer = [](const Account&, const Message& question) {
        const bool isSpoken = question.requestId.value_or(QString()).startsWith("voice-thread:");
        // Questions and answers alternate, so this is the number of the question.
        return isSpoken ? answerInCall(question.sequence / 2) : answerTo(textOf(question));
    };
    service.agents.act = [&service](const Account& agent, const Message& question) {
        revise(service, question);
        return actFor(service.world, agent, question);
    };
    service.agents.onAsked = [&service](const Message& question) { choose(service, question); };
    service.agents.onAnswered = [&service](const Message& message) {
        service.agents.say(message.author, message.chat, answerToDecision(decisionOf(message)));
    };
    service.contacts.onAsked = [&service](const ContactRequest& request) { befriend(service, request); };
    service.groups.onOffered = [&service](const Chat& chat) { takeOver(service, chat); };
    service.translate = translated;
    walk(service);
    auto* const minutes = new QTimer(&service.agents);
    QObject::connect(minutes, &QTimer::timeout, [&service] { runDueAutomations(service); });
    minutes->start(20s);
}

} // namespace service
