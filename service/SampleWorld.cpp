#include "SampleWorld.h"

#include "AgentAnswers.h"
#include "SampleAreas.h"
#include "Service.h"

#include <QTimer>

namespace service {

using namespace std::chrono_literals;

namespace {

/// Somebody new finds an agent that says hello.
void welcome(Service& service, const Account& person) {
    const auto& atlas = *service.world.accountNamed("atlas");
    const auto& agent = service.world.accounts.add({.id = newId(),
                                                    .name = atlas.name,
                                                    .username = "atlas-" + person.username,
                                                    .picture = atlas.picture,
                                                    .bio = atlas.bio,
                                                    .owner = person.id,
                                                    .assistant = newId()});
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

/// People who are online read what arrives.
void read(Service& service, const Chat& chat, const Message& message) {
    for (const auto& member : chat.members) {
        const auto& account = *service.world.accounts.find(member.account);
        if (account.present && account.id != message.author && service.hub.channels(account.id).empty())
            QTimer::singleShot(2500ms, &service.agents,
                               [&service, chat = chat.id, reader = account.id, message = message.sequence] {
                                   if (const auto* room = service.world.chats.find(chat);
                                       room && room->member(reader))
                                       service.chats.read(*room, reader, message);
                               });
    }
}

} // namespace

void populate(Service& service) {
    if (service.world.accounts.size() == 0) {
        makeSamplePeople(service);
        makeSampleAgents(service);
        makeSampleChats(service);
    }
    service.welcome = [&service](const Account& person) { welcome(service, person); };
    service.chats.onPosted = [&service](const Chat& chat, const Message& message) {
        service.agents.hear(chat, message);
        read(service, chat, message);
    };
    service.agents.answer = [](const Account&, const Message& question) {
        return answerTo(textOf(question));
    };
}

} // namespace service
