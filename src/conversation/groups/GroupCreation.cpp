#include "GroupCreation.h"

#include "ChatStore.h"
#include "ChatWindows.h"
#include "ConversationRequests.h"
#include "Files.h"
#include "Inbox.h"
#include "Json.h"
#include "NetworkError.h"
#include "NewChats.h"
#include "SentInvitations.h"
#include "StartAndWait.h"

#include <QFileInfo>
#include <QScopeGuard>

namespace {

NetworkError unavailable() {
    return NetworkError(NetworkError::Kind::unavailable);
}

} // namespace

GroupCreation::GroupCreation(Session session)
    : SessionPart(std::move(session))
    , file(Files::applicationSupport() + "/" + bundleIdentifier + "/GroupCreation/" +
           Files::hashedName(this->session.account.id)) {
    reload();
}

void GroupCreation::reload() {
    if (working)
        return;
    try {
        const auto content = Files::read(file);
        pending = content ? std::optional(Pending{decodeJson<Request>(*content)}) : std::nullopt;
    } catch (const std::exception&) {
        pending = Pending();
    }
}

void GroupCreation::check(const Request& request, bool retry) {
    if (!session.token() || working)
        throw unavailable();
    reload();
    auto members = request.members;
    if (pending.value() != (retry ? std::optional(Pending{request}) : std::nullopt) || members.size() < 2 ||
        members.contains(session.account.id) || members.removeDuplicates() > 0)
        throw unavailable();
}

void GroupCreation::save(const Request& request) {
    Files::makeFolder(QFileInfo(file).path());
    Files::write(file, encodeJson(request));
    pending = Pending{request};
}

Task<GroupCreation::Result> GroupCreation::submit(Request request, bool retry) {
    checkCancelled();
    check(request, retry);
    working = true;
    const auto done = qScopeGuard([this] { working = false; });
    if (!retry)
        save(request);
    const auto id = request.id.toString(QUuid::WithoutBraces).toUpper();
    std::exception_ptr refusal;
    int status = 0;
    try {
        const auto result =
            co_await session.read<Result>(ConversationRequests::group(request.members, request.title, id));
        if (result.type != u"group" || QUuid(result.id).isNull())
            throw NetworkError(NetworkError::Kind::invalidResponse);
        co_return result;
    } catch (const APIRefusal& failure) {
        status = failure.status;
        refusal = std::current_exception();
    }
    forgetRefused(status, retry);
    std::rethrow_exception(refusal);
}

/// Deletes the stored request if repeating it is pointless, because the service has rejected it permanently.
/// If a retry is rejected, the first attempt may have created the group, so its request is kept.
void GroupCreation::forgetRefused(int status, bool retry) {
    if (!session.token() || status == 408 || status == 429 || (retry && status != 404))
        return;
    Files::remove(file);
    pending = std::nullopt;
}

void GroupCreation::discard(const Pending& known) {
    if (!session.token() || working || pending.value() != known)
        throw unavailable();
    reload();
    if (pending.value() != known)
        throw unavailable();
    Files::remove(file);
    pending = std::nullopt;
}

Task<> GroupCreation::create(Request request, bool retry) {
    co_await startAndWait(scope, [this, request, retry] { return open(request, retry); });
}

Task<> GroupCreation::open(Request request, bool retry) {
    auto& windows = session.get<ChatWindows>();
    const auto place = windows.place();
    const auto result = co_await submit(request, retry);
    const auto chat = session.get<NewChats>().createdGroup(result.id, request.title);
    windows.show(chat, place);
    const auto conversation = session.get<ChatStore>().retainedConversation(chat.conversationId);
    if (const auto invited = result.invitedUserIds.value_or(QStringList()).size();
        conversation && invited > 0)
        conversation->get<SentInvitations>().count = int(invited);
    discard({request});
    scope.start(session.get<Inbox>().load({}));
}

#include "moc_GroupCreation.cpp"
