#include "VynRequests.h"

#include "APIRequest.h"
#include "Contact.h"
#include "NetworkError.h"
#include "SharedPromise.h"
#include "VynContact.h"

#include <QSet>
#include <algorithm>

namespace {

constexpr int requestsPerPage = 50;

struct Capabilities {
    int protocol;
    QString authority;
    bool available;
    QStringList capabilities;
};
BOOST_DESCRIBE_STRUCT(Capabilities, (), (protocol, authority, available, capabilities))

void require(bool condition) {
    if (!condition)
        throw NetworkError(NetworkError::Kind::unavailable);
}

void confirm(bool condition) {
    if (!condition)
        throw NetworkError(NetworkError::Kind::invalidResponse);
}

/// Loads the open requests of one agent. The service lists those of all the user's agents.
Task<std::vector<VynRequest>> pending(QString vyn, Session session, bool received) {
    QSet<QString> known;
    std::vector<VynRequest> found;
    for (size_t offset = 0;;) {
        const auto page = co_await session.read<ContactPage<VynRequest>>(
            APIRequest("/permissions/requests", HTTPMethod::get,
                       Parameters{{"direction", received ? "received" : "sent"},
                                  {"limit", QString::number(requestsPerPage)},
                                  {"offset", QString::number(offset)}}));
        const auto before = known.size();
        for (const auto& request : page.items) {
            if (!known.contains(request.id()) && request.matches(vyn, received))
                found.push_back(request);
            known.insert(request.id());
        }
        if (!page.hasMore)
            co_return found;
        // Otherwise, a service that keeps sending the same page would be asked forever.
        confirm(known.size() > before);
        offset += page.items.size();
    }
}

} // namespace

bool VynRequests::canAnswer(const VynRequest& request) const {
    return isReceived(request) && request.requesterUserId != owner;
}

bool VynRequests::canBlock(const VynRequest& request) const {
    const auto& sender = request.sourceAccount;
    return request.matches(vyn, true) && request.source() != owner && request.available(vyn) &&
           (!sender || sender->creatorUserId != vyn);
}

bool VynRequests::canInvite(const VynContact& contact) const {
    return contact.manageable() && contact.account == vyn && contact.peer.isAvailable() &&
           !contact.connected && !contact.blocked &&
           std::ranges::none_of(
               items, [&](const VynRequest& request) { return request.peerID(vyn) == contact.id(); });
}

Task<VynRequests> VynRequests::load(QString vyn, Session session) {
    const auto service = co_await session.read<Capabilities>(APIRequest("/permissions", HTTPMethod::get));
    const auto offers = [&](const char* name) { return service.capabilities.contains(QLatin1String(name)); };
    require(service.protocol == 1 && service.available && service.authority == u"relationship" &&
            offers("contact_permissions_v1") && offers("exact_vyn_discovery_v1") &&
            offers("relationship_settings_v1"));

    const SharedTask received(pending(vyn, session, true));
    const SharedTask sent(pending(vyn, session, false));
    VynRequests requests{.owner = session.account.id,
                         .vyn = vyn,
                         .items = co_await received.value(),
                         .canWithdraw = offers("permission_request_withdrawal_v1")};
    std::ranges::move(co_await sent.value(), std::back_inserter(requests.items));
    if (!session.token())
        throw Interrupted();
    co_return requests;
}

const VynRequest& VynRequests::find(const QString& request, const Session& session) const {
    const auto found = std::ranges::find(items, request, &VynRequest::requestId);
    require(owner == session.account.id && found != items.end());
    return *found;
}

Task<> VynRequests::respond(VynRequests known, QString id, Action action, Session session) {
    const auto& request = known.find(id, session);
    const bool isAnswer = action != Action::withdraw;
    require(request.matches(known.vyn, isAnswer));
    require(isAnswer ? known.canAnswer(request) : known.canWithdraw);
    require(action != Action::approve || request.available(known.vyn));

    const auto path = "/permissions/requests/" + id;
    const auto reply = co_await session.read<VynRequest>(
        isAnswer
            ? APIRequest(path + "/decision", HTTPMethod::post).json({{"approve", action == Action::approve}})
            : APIRequest(path + "/withdraw", HTTPMethod::post).json({}));
    static const std::map<Action, QString> outcomes{
        {Action::approve, "approved"}, {Action::decline, "declined"}, {Action::withdraw, "withdrawn"}};
    confirm(reply.id() == id && reply.kind == request.kind &&
            reply.sourceVynUserId == request.sourceVynUserId &&
            reply.requesterUserId == request.requesterUserId && reply.vynUserId == request.vynUserId &&
            reply.status() == outcomes.at(action));
}

Task<> VynRequests::invite(VynRequests known, VynContact contact, Session session) {
    require(known.owner == session.account.id && known.canInvite(contact) &&
            contact.owner == session.account.id);
    const auto reply = co_await session.read<VynRequest>(APIRequest(
        "/permissions/accounts/" + pathSegment(known.vyn) + "/requests/" + pathSegment(contact.id()),
        HTTPMethod::post));
    // Requests between the user's own agents are approved immediately.
    confirm(!reply.id().isEmpty() && reply.sourceVynUserId == known.vyn && reply.vynUserId == contact.id() &&
            reply.kind == u"vyn_communication" && (reply.state == u"asked" || reply.state == u"approved") &&
            reply.version >= 0);
}

Task<> VynRequests::blockSender(VynRequests known, QString id, Session session) {
    const auto& request = known.find(id, session);
    require(known.canBlock(request));
    co_await session.perform(APIRequest("/permissions/accounts/" + pathSegment(known.vyn) + "/blocks/" +
                                            pathSegment(request.source()),
                                        HTTPMethod::post));
}
