#include "JoinRequestsModel.h"

#include "ChatChanges.h"
#include "ChatEvents.h"
#include "LostReply.h"
#include "Membership.h"
#include "NetworkError.h"
#include "PendingWork.h"

#include <algorithm>

void JoinRequestsModel::begin() {
    managed.setBinding([this] {
        const auto& details = conversation->membership.details.value();
        return !conversation->accessDenied && details && details->id == conversation->id() &&
               details->type == u"group" && details->managesGroup(conversation->accountID());
    });
    load();
    // Also load when the group's details arrive, because `load` does nothing without them.
    const auto loadWhen = [this](auto& value) {
        value.onChange(this, [this, &value] {
            if (value)
                load();
        });
    };
    loadWhen(windowActive);
    loadWhen(managed);
    connect(&conversation->session.get<ChatEvents>(), &ChatEvents::received, this,
            [this](const ChatEvent& event) {
                if (!GroupJoinRequest::mayChange(event))
                    return;
                reloads.expect();
                update();
            });
}

/// Reloads the list if there have been events since the last load. During a decision, this is done later.
void JoinRequestsModel::update() {
    if (!busy && managed && conversation->session.token())
        scope.start(reloads.catchUp());
}

void JoinRequestsModel::load() {
    if (busy || loading || !managed || !conversation->session.token())
        return;
    loading = true;
    scope.start(reload());
}

Task<> JoinRequestsModel::reload() {
    co_await reloads.now();
    loading = false;
}

Task<> JoinRequestsModel::fetch() {
    // Wait for decisions that were sent before this page was closed the last time.
    co_await conversation->session.get<PendingWork>().changesEnded();
    try {
        auto list = co_await GroupJoinRequest::load(conversation->session, conversation->id());
        if (!managed)
            co_return;
        const auto isForeign = [this](const GroupJoinRequest& request) {
            return request.conversationId != conversation->id() || !request.applicant();
        };
        const bool isSound = std::erase_if(list, isForeign) == 0;
        show(std::move(list));
        failure = isSound ? QString() : NetworkError(NetworkError::Kind::invalidResponse).description();
    } catch (const std::exception& error) {
        show({});
        failure = describe(error);
    }
}

void JoinRequestsModel::review(const QString& id, bool approve) {
    const auto request = std::ranges::find(requests, QUuid(id), &GroupJoinRequest::id);
    if (busy || !managed || request == requests.end())
        return;
    busy = true;
    scope.start(decide(*request, approve));
}

Task<> JoinRequestsModel::decide(GroupJoinRequest request, bool approve) {
    // A click that activates the window also starts a reload. Wait for it.
    co_await reloads.catchUp();
    QString reason;
    try {
        if (co_await confirm(request, approve)) {
            std::erase_if(requests, [&](const GroupJoinRequest& known) { return known.id == request.id; });
            show(std::move(requests));
        } else {
            reason = NetworkError(NetworkError::Kind::invalidResponse).description();
        }
    } catch (const std::exception& error) {
        reason = describe(error);
    }
    if (!reason.isEmpty()) {
        if (managed)
            co_await reloads.now();
        failure = reason;
    }
    busy = false;
    // After a failure, the list is up to date, and another load would remove the error message.
    if (reason.isEmpty())
        update();
}

/// When this returns, the group's members have been reloaded.
Task<bool> JoinRequestsModel::confirm(const GroupJoinRequest& request, bool approve) {
    const auto confirmed = std::make_shared<bool>(false);
    const auto chat = conversation->shared_from_this();
    co_await conversation->get<ChatChanges>().finish([chat, request, approve, confirmed]() -> Task<> {
        std::exception_ptr refusal;
        try {
            const auto& details = chat->membership.details.value();
            if (!details)
                throw NetworkError(NetworkError::Kind::unavailable);
            const auto review = request.review(*details, chat->accountID(), approve);
            co_await changeAndVerify(
                [&]() -> Task<> {
                    const auto reply = co_await chat->session.read<GroupJoinRequest>(review);
                    *confirmed = reply.confirms(request, approve);
                },
                [&]() -> Task<bool> {
                    const auto open = co_await GroupJoinRequest::load(chat->session, chat->id());
                    const auto group = co_await chat->membership.fetch();
                    const bool isMember = group.member(request.userId);
                    *confirmed = std::ranges::count(open, request.id, &GroupJoinRequest::id) == 0 &&
                                 isMember == approve;
                    co_return *confirmed;
                });
        } catch (const std::exception&) {
            refusal = std::current_exception();
        }
        co_await chat->membership.loadDetails(true);
        if (refusal)
            std::rethrow_exception(refusal);
    });
    co_return *confirmed;
}

void JoinRequestsModel::show(std::vector<GroupJoinRequest> list) {
    requests = std::move(list);
    std::vector<Row> shown;
    for (const auto& request : requests) {
        const auto person = *request.applicant();
        shown.push_back({.requestId = request.id.toString(),
                         .name = person.name(),
                         .username = person.username.value_or(QString()),
                         .url = person.avatarUrl.value_or(QString()),
                         .showsVynBadge = person.showsVynBadge(),
                         .note = request.note.value_or(QString()),
                         .subject = ProfileSubject::of(person)});
    }
    rows.set(std::move(shown));
}

#include "moc_JoinRequestsModel.cpp"
