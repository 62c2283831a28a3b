#include "AskVynTarget.h"

#include "APIRequest.h"
#include "IdText.h"
#include "Inbox.h"
#include "NetworkError.h"
#include "VynProfile.h"

#include <QCoreApplication>
#include <algorithm>

namespace {

struct Link {
    QString conversationId;
};
BOOST_DESCRIBE_STRUCT(Link, (), (conversationId))

[[noreturn]] void fail(const char* text) {
    throw NetworkError::serverError(QCoreApplication::translate("AskVynTarget", text));
}

QString nameOf(const VynProfile& vyn) {
    for (const auto& name : {vyn.agentUser->displayName, vyn.displayName, vyn.agentUser->username})
        if (name && !name->isEmpty())
            return *name;
    return "Vyn";
}

Task<QString> chatOf(AskVynTarget known, AskVynTarget now, Session session) {
    // If there was no chat before, an earlier attempt to send this question may have created it.
    if (known.chat && known.chat != now.chat)
        throw AskTargetChanged(now);
    if (now.chat)
        co_return *now.chat;
    const auto link = co_await session.read<Link>(
        APIRequest("/me/assistants/" + pathSegment(known.setup) + "/conversation", HTTPMethod::post));
    co_return link.conversationId;
}

} // namespace

QString AskTargetChanged::description() const {
    return QCoreApplication::translate("AskVynTarget", "Your Main Vyn changed.");
}

Task<AskVynTarget> loadAskTarget(Session session) {
    const auto& own = session.account.id;
    auto vyns = co_await session.read<std::vector<VynProfile>>(APIRequest("/me/assistants", HTTPMethod::get));
    std::erase_if(vyns, [&](const VynProfile& vyn) {
        return vyn.isPrimary != true || vyn.userId != own || vyn.projectId;
    });
    const auto isOwn = [&](const VynProfile& vyn) {
        return vyn.creatorUserId == own && vyn.accountUserId != own && vyn.agentUser &&
               vyn.agentUser->id == vyn.accountUserId && isID(vyn.id) && isID(vyn.accountUserId);
    };
    if (vyns.size() != 1 || !isOwn(vyns.front()))
        fail(QT_TRANSLATE_NOOP("AskVynTarget", "No Main Vyn available."));
    const auto& vyn = vyns.front();
    co_return AskVynTarget{.setup = vyn.id,
                           .agent = vyn.accountUserId,
                           .chat = vyn.conversationId,
                           .name = nameOf(vyn),
                           .avatar = vyn.agentUser->avatarUrl};
}

Task<Chat> askDestination(AskVynTarget target, Session session) {
    const auto now = co_await loadAskTarget(session);
    if (now.setup != target.setup || now.agent != target.agent)
        throw AskTargetChanged(now);
    const auto id = co_await chatOf(target, now, session);
    if (!isID(id))
        throw NetworkError(NetworkError::Kind::invalidResponse);
    const auto row = session.get<Inbox>().row(id);
    if (!row)
        co_return Chat{.conversationId = id,
                       .type = "direct",
                       .title = target.name,
                       .assistantId = target.setup,
                       .avatarUrl = target.avatar,
                       .memberIds = QStringList(target.agent),
                       .peerKind = "agent"};
    const auto isOfTwo = [&](const QString& member) {
        return member == session.account.id || member == target.agent;
    };
    if (!row->visible() || row->type != u"direct" || (row->assistantId && row->assistantId != target.setup) ||
        (row->memberIds && !std::ranges::all_of(*row->memberIds, isOfTwo)))
        throw NetworkError(NetworkError::Kind::unavailable);
    co_return *row;
}
