#include "ApprovalPages.h"

#include "APIRequest.h"
#include "ChatDecision.h"
#include "Connector.h"
#include "NetworkError.h"

namespace {

struct Page {
    std::vector<ApprovalRecord> items;
    bool hasMore;
};
BOOST_DESCRIBE_STRUCT(Page, (), (items, hasMore))

void require(bool holds) {
    if (!holds)
        throw NetworkError(NetworkError::Kind::invalidResponse);
}

} // namespace

bool ApprovalPages::shows(const ApprovalRecord& record, Side side) {
    const auto& decision = *record.content.decision;
    if (decision.statusOnly == true || decision.legacyReadOnly == true)
        return false;
    const auto& grant = decision.integrationGrant;
    return side.history
               ? decision.result().has_value()
               : record.canAnswer && !decision.result() && !(grant && Connector::isHidden(grant->provider));
}

Task<ApprovalPages> ApprovalPages::next(ApprovalPages pages, Session session, QString agent, Side side) {
    checkCancelled();
    const Parameters query{{"state", side.history ? "history" : "pending"},
                           {"offset", QString::number(pages.offset)},
                           {"limit", side.history ? "30" : "100"}};
    const auto page = co_await session.read<Page>(
        APIRequest("/users/me/agents/" + pathSegment(agent) + "/asks", HTTPMethod::get, query));
    checkCancelled();
    if (!session.token())
        throw NetworkError(NetworkError::Kind::unauthorized);

    const auto known = pages.seen.size();
    for (const auto& record : page.items) {
        require(record.agentUserId == agent);
        const bool isNew = !pages.seen.contains(record.id);
        pages.seen.insert(record.id);
        const auto& decision = record.content.decision;
        if (!decision || !decision->approval())
            continue;
        require(record.asks(session.account.id, *decision));
        if (isNew && shows(record, side))
            pages.items.push_back(record);
    }
    // Without new records in a page, callers would load pages forever.
    require(!page.hasMore || pages.seen.size() > known);
    pages.hasMore = page.hasMore;
    pages.offset += int(page.items.size());
    co_return pages;
}
