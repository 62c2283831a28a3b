#include "ApprovalRecord.h"

#include "APIRequest.h"
#include "ApprovalPages.h"
#include "ChatDecision.h"
#include "ChatEvent.h"
#include "DateText.h"
#include "Dates.h"

#include <QCoreApplication>
#include <algorithm>

namespace {

struct Agent {
    QString id;
    QString displayName;
};
BOOST_DESCRIBE_STRUCT(Agent, (), (id, displayName))

struct Agents {
    std::vector<Agent> agents;
};
BOOST_DESCRIBE_STRUCT(Agents, (), (agents))

} // namespace

bool ApprovalRecord::mayChange(const ChatEvent& event) {
    if (event.type == u"connected" || event.type == u"agent.ask.updated")
        return true;
    const auto type = event.contentType();
    return (event.type == u"message.created" || event.type == u"message.updated") &&
           (type == u"agent_ask" || type == u"agent_ask_answer");
}

bool ApprovalRecord::asks(const QString& account, const ChatDecision& decision) const {
    return decision.approval() && decision.creatorUserId == account &&
           decision.agentUserId.value_or(agentUserId) == agentUserId;
}

QString ApprovalRecord::heading() const {
    return content.decision ? ChatDecision::visible(content.decision->heading())
                            : QCoreApplication::translate("ApprovalRecord", "Approval");
}

QString ApprovalRecord::outcome() const {
    const auto result = content.decision ? content.decision->result() : std::nullopt;
    return result ? ChatDecision::visible(*result) : QString();
}

QString ApprovalRecord::outcomeIcon() const {
    return content.decision ? content.decision->outcomeIcon() : QString();
}

QString ApprovalRecord::time() const {
    const auto date = dateFromIso(createdAt);
    return date ? dateText(*date, "yMMMdjmm") : QString();
}

Task<std::vector<ApprovalRecord>> ApprovalRecord::pending(Session session) {
    const auto known = co_await session.read<Agents>(APIRequest("/users/me/agents", HTTPMethod::get));
    std::vector<ApprovalRecord> records;
    QSet<QString> ids;
    for (const auto& agent : known.agents) {
        ApprovalPages pages;
        do
            pages = co_await ApprovalPages::next(std::move(pages), session, agent.id, {.history = false});
        while (pages.hasMore);
        for (auto& record : pages.items) {
            if (ids.contains(record.id))
                continue;
            ids.insert(record.id);
            record.name = agent.displayName;
            records.push_back(std::move(record));
        }
    }
    std::ranges::stable_sort(records, [](const ApprovalRecord& one, const ApprovalRecord& other) {
        return one.createdAt > other.createdAt;
    });
    co_return records;
}

#include "moc_ApprovalRecord.cpp"
