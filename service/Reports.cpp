#include "Areas.h"
#include "Service.h"

#include <algorithm>

namespace service {

namespace {

constexpr std::pair<const char*, const char*> reasons[]{{"spam", "Spam"},
                                                        {"harassment", "Harassment or bullying"},
                                                        {"scam", "Scam or fraud"},
                                                        {"impersonation", "Pretends to be somebody else"},
                                                        {"violence", "Violence or threats"},
                                                        {"other", "Something else"}};

struct Complaint {
    QString targetType;
    QString targetId;
    QString reason;
    std::optional<QString> detail;
};
BOOST_DESCRIBE_STRUCT(Complaint, (), (targetType, targetId, reason, detail))

/// The reasons for reporting one's own agent, and those for reporting other people's agents.
const std::set<QString> problems{"no_reply", "wrong_or_unhelpful_answer", "too_slow", "other"};
const std::set<QString> offences{"spam", "abusive_or_harmful", "pretending_to_be_someone", "other"};

struct AgentComplaint {
    QString messageId;
    QString conversationId;
    QString reason;
    std::optional<QString> note;
    std::optional<QString> appVersion;
};
BOOST_DESCRIBE_STRUCT(AgentComplaint, (), (messageId, conversationId, reason, note, appVersion))

struct Feedback {
    QString message;
    QString category;
    QJsonObject context;
    std::optional<QString> conversationId;
    std::optional<QString> messageId;
};
BOOST_DESCRIBE_STRUCT(Feedback, (), (message, category, context, conversationId, messageId))

QJsonValue listReasons() {
    QJsonArray list;
    for (const auto& [value, label] : reasons)
        list.append(QJsonObject{{"value", value}, {"label", label}});
    return QJsonObject{{"reasons", list}};
}

QJsonValue report(Service& service, const Call& call) {
    const auto complaint = call.body<Complaint>();
    const auto detail = complaint.detail.value_or(QString());
    if (std::ranges::none_of(reasons, [&](const auto& known) { return complaint.reason == known.first; }) ||
        detail.toUcs4().size() > 2000)
        throw Refusal{400, "Choose a reason."};
    if (complaint.targetType == "conversation")
        service.chats.chat(complaint.targetId, call.caller.id);
    else if (complaint.targetType != "user" || !service.world.accounts.find(complaint.targetId))
        throw Refusal{404, "There is nothing to report."};
    service.world.reports.add({.id = newId(),
                               .reporter = call.caller.id,
                               .kind = complaint.targetType,
                               .target = complaint.targetId,
                               .reason = complaint.reason,
                               .detail = detail});
    return QJsonObject();
}

QJsonValue reportAgent(Service& service, const Call& call) {
    const auto complaint = call.body<AgentComplaint>();
    const auto* agent = service.world.accounts.find(call.segment("agent").toLower());
    if (!agent || !agent->isAgent())
        throw Refusal{404, "There is no such agent."};
    if (service.chats.message(complaint.messageId, call.caller.id).chat != complaint.conversationId)
        throw Refusal{404, "There is no such message."};
    const auto note = complaint.note.value_or(QString());
    if (!(agent->owner == call.caller.id ? problems : offences).contains(complaint.reason) ||
        note.toUcs4().size() > 2000)
        throw Refusal{400, "Choose a reason."};
    service.world.reports.add({.id = newId(),
                               .reporter = call.caller.id,
                               .kind = "agent",
                               .target = agent->id,
                               .reason = complaint.reason,
                               .detail = note});
    return QJsonObject();
}

QJsonValue receiveFeedback(Service& service, const Call& call) {
    const auto feedback = call.body<Feedback>();
    if (feedback.message.trimmed().isEmpty() ||
        (feedback.category != "general" && feedback.category != "feature"))
        throw Refusal{400, "Say what you would like to tell."};
    auto chat =
        feedback.conversationId.value_or(QString::fromUtf8(call.request.header("x-vyn-source-conversation")));
    if (!chat.isEmpty())
        service.chats.chat(chat, call.caller.id);
    service.world.reports.add({.id = newId(),
                               .reporter = call.caller.id,
                               .kind = "feedback",
                               .target = feedback.messageId.value_or(chat),
                               .reason = feedback.category,
                               .detail = feedback.message});
    return QJsonObject();
}

} // namespace

void serveReports(Service& service) {
    auto& api = service.api;
    api.route("GET", "/reports/reasons", [](const Call&) { return listReasons(); });
    api.route("POST", "/reports", [&](const Call& call) { return report(service, call); });
    api.route("POST", "/agents/{agent}/reports",
              [&](const Call& call) { return reportAgent(service, call); });
    api.route("POST", "/settings/feedback", [&](const Call& call) { return receiveFeedback(service, call); });
}

} // namespace service
