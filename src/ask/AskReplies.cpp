#include "AskReplies.h"

#include "ChatDeliveryQueue.h"
#include "ChatDraft.h"
#include "ChatHistory.h"
#include "ChatJumps.h"
#include "ChatStore.h"
#include "Inbox.h"
#include "InboxLookup.h"
#include "Membership.h"
#include "NetworkError.h"
#include "Outbox.h"
#include "ReadingPositions.h"

AskReplies::AskReplies(Session session)
    : SessionPart(std::move(session))
    , links(this->session.account.id) {
    auto& notifier = this->session.get<ChatHistoryNotifier>();
    connect(&notifier, &ChatHistoryNotifier::messagesLoaded, this,
            [this](const QString& conversation, const std::vector<SharedMessage>& messages) {
                links.observe(messages, conversation);
            });
    connect(&notifier, &ChatHistoryNotifier::pageReceived, this,
            [this](const QString& conversation, const HistoryPage& page, bool older) {
                links.reconcile(page, conversation, older);
            });
    connect(&notifier, &ChatHistoryNotifier::messageRemoved, this,
            [this](const QString& conversation, const QString& message) {
                links.removePrompt(message, conversation);
            });
    connect(&notifier, &ChatHistoryNotifier::historyReset, this,
            [this](const QString& conversation, Conversation::Reset reason) {
                if (reason != Conversation::Reset::shortened)
                    links.clear(conversation);
            });
    connect(&notifier, &ChatHistoryNotifier::sendDiscarded, this,
            [this](const QString& send) { links.forget(send); });
}

void AskReplies::ask(Outgoing question, const Chat& chat, const std::optional<AskReplyOrigin>& origin,
                     const UserAction& userAction) {
    if (!session.token() || chat.type != u"direct" || !chat.visible() || !question.askingVyn ||
        question.askingVyn != chat.assistantId)
        throw NetworkError(NetworkError::Kind::unavailable);
    auto& store = session.get<ChatStore>();
    const auto conversation = store.conversation(chat);
    if (const auto restriction = conversation->membership.postingRestriction())
        throw NetworkError::serverError(*restriction);
    store.inbox.insert(chat);
    store.inbox.hidden.show(chat.conversationId);
    conversation->outbox.add({std::move(question)});
    if (origin)
        links.remember(*origin);
    store.deliveryQueue.deliver(conversation);
    session.get<ReadingPositions>().set(chat.conversationId, std::nullopt);
    if (!userAction.isLatest())
        return;
    conversation->get<ChatJumps>().showQuestion = true;
    store.bringForward(chat);
}

std::vector<AskReply> AskReplies::suggested(const Conversation& conversation) const {
    return conversation.accessDenied || !session.isCurrent()
               ? std::vector<AskReply>()
               : links.replies(conversation.chat.value(), conversation.history.rows());
}

Task<AskReplies::Use> AskReplies::use(AskReply reply, std::shared_ptr<Conversation> conversation,
                                      bool append) {
    const auto& origin = reply.origin;
    if (!session.token() || origin.account != session.account.id)
        co_return Use::failed;
    const auto destination = co_await replyDestination(origin.chat);
    auto& store = session.get<ChatStore>();
    const auto offered = suggested(*conversation);
    if (!destination || !session.token() || store.retainedConversation(conversation->id()) != conversation ||
        std::ranges::find(offered, reply) == offered.end())
        co_return Use::failed;

    // The chat must still have the same history as when the question was sent.
    const auto row = destination->chat.value();
    const auto cleared =
        std::max<qint64>(destination->history.loaded().cleared, row.historyClearedSeq.value_or(0));
    if (store.inbox.hidden.contains(origin.chat) || !row.visible() ||
        destination->membership.postingRestriction() || origin.membership != row.historyMembershipId ||
        origin.cleared != cleared)
        co_return Use::failed;

    auto& draft = destination->draft;
    if (draft.saved().voicePreview() || draft.saved().originalRecording())
        co_return Use::voiceDraft;
    if (!draft.saved().empty() && !append)
        co_return Use::needsConfirmation;
    auto written = draft.editor();
    written.text += written.text.isEmpty() ? reply.text : '\n' + reply.text;
    written.selection = {written.text.size(), 0};
    draft.setEditor(std::move(written));
    links.forget(reply.id());
    store.bringForward(row);
    co_return Use::inserted;
}

Task<std::shared_ptr<Conversation>> AskReplies::replyDestination(QString id) {
    auto& store = session.get<ChatStore>();
    if (const auto known = store.inbox.row(id))
        co_return store.conversation(*known);
    if (const auto open = store.retainedConversation(id))
        co_return open;
    QList<Chat> found;
    try {
        found = co_await lookupInboxRows(session, {id});
    } catch (const std::exception&) {
        co_return nullptr;
    }
    if (found.empty() || !session.token())
        co_return nullptr;
    co_return store.conversation(store.inbox.row(id).value_or(found.front()));
}

#include "moc_AskReplies.cpp"
