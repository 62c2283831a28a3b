#include "ProblemReport.h"

#include "NetworkError.h"
#include "Translated.h"

#include <QCoreApplication>
#include <algorithm>

std::optional<ProblemReport::Kind> ProblemReport::Ownership::kind(const QString& agent,
                                                                  const QString& account) const {
    const auto id = QUuid::fromString(agent);
    const auto own = QUuid::fromString(account);
    if (id.isNull() || own.isNull())
        return std::nullopt;
    const auto known =
        std::ranges::find(agents, id, [](const Agent& one) { return QUuid::fromString(one.id); });
    if (known == agents.end())
        return Kind::safety;
    const bool isOwn = known->creatorUserId && QUuid::fromString(*known->creatorUserId) == own;
    return isOwn ? std::optional(Kind::problem) : std::nullopt;
}

QString ProblemReport::title(Kind kind) {
    return kind == Kind::problem ? translated("Report a Problem") : translated("Report");
}

std::vector<ProblemReport::Reason> ProblemReport::reasons(Kind kind) {
    if (kind == Kind::problem)
        return {{"no_reply", translated("No reply")},
                {"other", translated("Something else")},
                {"too_slow", translated("Too slow")},
                {"wrong_or_unhelpful_answer", translated("Wrong or unhelpful answer")}};
    return {{"abusive_or_harmful", translated("Abusive or harmful")},
            {"other", translated("Something else")},
            {"pretending_to_be_someone", translated("Pretending to be someone")},
            {"spam", translated("Spam")}};
}

bool ProblemReport::isTooLong(const QString& comment) {
    return comment.toUcs4().size() > 2000;
}

APIRequest ProblemReport::request(const ChatFeedback& target) const {
    const auto known = reasons(kind);
    if (!target.message || !target.has(recipient) || isTooLong(comment) ||
        std::ranges::find(known, reason, &Reason::value) == known.end())
        throw NetworkError(NetworkError::Kind::invalidResponse);
    QJsonObject body{{"message_id", *target.message}, {"conversation_id", target.chat}, {"reason", reason}};
    if (const auto note = comment.trimmed(); !note.isEmpty())
        body["note"] = note;
    if (const auto version = QCoreApplication::applicationVersion(); !version.isEmpty())
        body["app_version"] = version;
    return APIRequest("/agents/" + pathSegment(recipient) + "/reports", HTTPMethod::post).json(body);
}
