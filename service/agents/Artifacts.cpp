#include "Artifacts.h"

#include "Areas.h"
#include "Service.h"

#include <algorithm>

namespace service {

namespace {

struct Action {
    QString artifactId;
    int revision;
    QString action;
    QJsonValue data;
};
BOOST_DESCRIBE_STRUCT(Action, (), (artifactId, revision, action, data))

struct Submission {
    QString requestId;
    QJsonObject artifactAction;
};
BOOST_DESCRIBE_STRUCT(Submission, (), (requestId, artifactAction))

const Artifact& artifactIn(const Service& service, const Chat& chat, const QString& id) {
    const auto* artifact = service.world.artifacts.find(id.toLower());
    if (!artifact || artifact->chat != chat.id)
        throw Refusal{404, "There is no such page."};
    return *artifact;
}

QJsonValue listed(const Service& service, const Call& call) {
    const auto& chat = service.chats.chat(call.segment("id"), call.caller.id);
    std::vector<const Artifact*> found;
    for (const auto& [id, artifact] : service.world.artifacts)
        if (artifact.chat == chat.id)
            found.push_back(&artifact);
    std::ranges::sort(found, std::greater(), &Artifact::created);
    QJsonArray list;
    for (const auto* artifact : found)
        list.append(QJsonObject{{"id", artifact->id}, {"title", artifact->title}});
    return list;
}

QJsonValue shown(const Service& service, const Call& call) {
    const auto& chat = service.chats.chat(call.segment("id"), call.caller.id);
    const auto& artifact = artifactIn(service, chat, call.segment("artifact"));
    return QJsonObject{{"id", artifact.id},
                       {"conversation_id", artifact.chat},
                       {"title", artifact.title},
                       {"revision", artifact.revision},
                       {"runtime_html", artifact.html}};
}

} // namespace

QJsonValue submitAction(Service& service, const Call& call) {
    const auto submission = call.body<Submission>();
    const auto action = bodyOf<Action>(submission.artifactAction);
    const auto& chat = service.chats.chat(call.segment("id"), call.caller.id);
    const auto& artifact = artifactIn(service, chat, action.artifactId);
    if (action.revision != artifact.revision)
        throw Refusal{409, "This page has changed. Open it again."};
    const auto& message = service.chats.post(
        chat, {.author = call.caller.id,
               .content = textContent("Submitted “" + action.action + "”"),
               .requestId = submission.requestId,
               .mentions = chat.isGroup() ? std::vector{artifact.author} : std::vector<QString>(),
               .metadata = {{"artifact_action",
                             QJsonObject{{"artifact_id", artifact.id}, {"action", action.action}}}}});
    return QJsonObject{{"message_id", message.id}, {"conversation_id", message.chat}};
}

void serveArtifacts(Service& service) {
    service.api.route("GET", "/conversations/{id}/artifacts",
                      [&](const Call& call) { return listed(service, call); });
    service.api.route("GET", "/conversations/{id}/artifacts/{artifact}",
                      [&](const Call& call) { return shown(service, call); });
}

} // namespace service
