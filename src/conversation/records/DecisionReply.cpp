#include "DecisionReply.h"

#include "APIRequest.h"
#include "ChatDecision.h"
#include "Clock.h"
#include "NetworkError.h"
#include "Translated.h"

#include <QJsonArray>
#include <QSet>
#include <algorithm>

// Checks replies to decisions, and creates their requests.

namespace {

bool isUnique(const std::vector<ChatDecision::Option>& options) {
    QSet<QString> ids;
    for (const auto& option : options)
        ids.insert(option.id);
    return size_t(ids.size()) == options.size();
}

/// Returns the request's body for these options, or nothing if they can't be chosen together.
std::optional<QJsonObject> selection(const ChatDecision& decision, const QStringList& ids) {
    QJsonArray chosen;
    for (const auto& option : decision.options)
        if (ids.contains(option.id))
            chosen.append(option.id);
    const bool fits = chosen.size() == 1 || (decision.multiple == true && !chosen.isEmpty());
    if (!fits || chosen.size() != ids.size())
        return std::nullopt;
    return QJsonObject{{"version", *decision.version}, {"option_ids", chosen}};
}

std::optional<QJsonObject> bodyOf(const ChatDecision& decision, const DecisionReply& reply) {
    const auto isOffered = [&](const QString& id) {
        const auto actions = decision.actions();
        return std::ranges::find(actions, id, &ChatDecision::Option::id) != actions.end();
    };
    if (decision.approval())
        return reply.choice && isOffered(*reply.choice)
                   ? std::optional(QJsonObject{{"option_id", *reply.choice}})
                   : std::nullopt;
    if (!decision.version)
        return std::nullopt;
    if (reply.selected)
        return selection(decision, *reply.selected);
    if (!reply.text || reply.text->trimmed().isEmpty() ||
        reply.text->toUcs4().size() > DecisionReply::maxTextLength)
        return std::nullopt;
    return QJsonObject{{"version", *decision.version}, {"text", *reply.text}};
}

} // namespace

std::vector<ChatDecision::Option> ChatDecision::actions() const {
    std::vector<Option> actions;
    for (const auto* id : {u"decline", u"approve", u"approve_always"})
        if (const auto option = std::ranges::find(options, QStringView(id), &Option::id);
            option != options.end())
            actions.push_back(*option);
    return actions;
}

QString ChatDecision::approvalLabel(const Option& option) const {
    if (option.id == u"decline")
        return translated("Decline");
    if (option.id == u"approve_always")
        return translated("Always allow");
    return via == u"computer" && action == u"access" ? translated("Allow once") : translated("Allow");
}

QString ChatDecision::confirmation(const Option& option) const {
    QStringList lines{heading(), option.label};
    if (option.id == u"approve_always" && contactAction)
        lines +=
            translated("This Vyn will be able to send, accept and decline contact requests with anyone.");
    if (const auto end = duration(option.id); !end.isEmpty())
        lines += end;
    return visible(lines.join('\n'));
}

bool ChatDecision::canAnswer(const QString& user, const QString& message, const QDateTime& now) const {
    if (creatorUserId != user || result() || statusOnly == true || legacyReadOnly == true ||
        !isUnique(options))
        return false;
    // If the date is invalid, assume that the request has expired.
    if (expiresAt && (!expiry() || *expiry() <= now))
        return false;
    if (approval()) {
        const auto& wanted = contactAction;
        const bool known = !wanted || wanted->action == u"send" || wanted->action == u"accept" ||
                           wanted->action == u"decline";
        return known && !actions().empty();
    }
    return kind.value_or(QString()).isEmpty() && askId == message && version == 1;
}

APIRequest ChatDecision::request(const DecisionReply& reply, const QString& message,
                                 const QString& user) const {
    if (!canAnswer(user, message, Clock::date()))
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto body = bodyOf(*this, reply);
    if (!body)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    return APIRequest("/messages/" + pathSegment(message) + "/ask/answer", HTTPMethod::post).json(*body);
}
