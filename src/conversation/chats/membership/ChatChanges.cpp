#include "ChatChanges.h"

#include "ChatStore.h"
#include "Inbox.h"
#include "InboxLookup.h"
#include "LostReply.h"
#include "Membership.h"
#include "MessageActions.h"
#include "NetworkError.h"
#include "PendingWork.h"

#include <QScopeGuard>

void ChatChanges::begin(Work work, std::function<void()> ended) {
    scope.start(run(std::move(work), std::move(ended)));
}

Task<> ChatChanges::run(Work work, std::function<void()> ended) {
    const auto done = qScopeGuard(std::move(ended));
    try {
        co_await work();
    } catch (const std::exception& failure) {
        conversation.get<MessageActions>().error = describe(failure);
    }
}

Task<> ChatChanges::finish(Work work) {
    co_await conversation.session.get<PendingWork>().finish(scope, std::move(work),
                                                            conversation.chat.value().name());
}

// The group and its members

Task<> ChatChanges::manage(GroupAction action) {
    co_await finish([this, action] { return update(action); });
}

Task<> ChatChanges::update(GroupAction action) {
    // Another window with this chat may be changing it, too.
    const auto lock = co_await managing.lock();
    const auto& details = conversation.membership.details.value();
    if (conversation.accessDenied || conversation.chat.value().type != u"group" || !details ||
        details->id != conversation.id())
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto request = action.request(*details, conversation.accountID());
    updatingGroup = true;
    const auto done = qScopeGuard([this] { updatingGroup = false; });
    std::exception_ptr failure;
    try {
        co_await changeAndVerify(
            [&] { return conversation.session.perform(request); },
            [&]() -> Task<bool> { co_return action.isIncludedIn(co_await conversation.membership.fetch()); });
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    co_await conversation.membership.loadDetails(!failure);
    if (failure)
        std::rethrow_exception(failure);
    if (!conversation.membership.details.value())
        throw NetworkError::serverError(tr("Change saved. Reload details to see the update."));
}

// The group's name, photo and texts

Task<ChatChanges::Edited> ChatChanges::edit(std::vector<GroupEdit> edits) {
    const auto result = std::make_shared<Edited>();
    co_await finish([this, edits = std::move(edits), result] { return send(edits, result); });
    co_return *result;
}

Task<std::optional<QString>> ChatChanges::photo() const {
    const auto rows = co_await lookupInboxRows(conversation.session, {conversation.id()});
    co_return rows.empty() ? std::nullopt : rows.front().avatarUrl;
}

Task<> ChatChanges::send(GroupEdit edit, APIRequest request) {
    const auto change = [&] { return conversation.session.perform(request); };
    if (std::holds_alternative<GroupEdit::Photo>(edit.change)) {
        const auto old = co_await photo();
        co_await changeAndVerify(change, [&]() -> Task<bool> { co_return co_await photo() != old; });
    } else {
        co_await changeAndVerify(change, [&]() -> Task<bool> {
            co_return edit.isIncludedIn(co_await conversation.membership.fetch());
        });
    }
}

Task<> ChatChanges::send(std::vector<GroupEdit> edits, std::shared_ptr<Edited> result) {
    try {
        for (const auto& edit : edits) {
            const auto& details = conversation.membership.details.value();
            if (conversation.chat.value().type != u"group" || !details || details->id != conversation.id())
                throw NetworkError(NetworkError::Kind::unavailable);
            co_await send(edit, edit.request(*details, conversation.accountID()));
            ++result->count;
        }
    } catch (const std::exception& failure) {
        result->error = describe(failure);
    }
    auto& store = conversation.session.get<ChatStore>();
    co_await store.loadDetails(conversation.shared_from_this());
    co_await store.inbox.load({});
}

#include "moc_ChatChanges.cpp"
