#include "VynReplyRetries.h"

#include "ChatHistory.h"
#include "ChatHistoryNotifier.h"
#include "Clock.h"
#include "HistorySync.h"
#include "Log.h"
#include "Membership.h"
#include "NetworkError.h"
#include "Outgoing.h"
#include "Translated.h"

#include <QScopeGuard>
#include <algorithm>

namespace {

const Log deliveryLog("VynDelivery");

/// The service can pass on a stored message for one day. Both values are in seconds.
constexpr qint64 maxWait = 86'340;
constexpr qint64 maxClockError = 300;

/// The service's response to a message for an agent.
struct Receipt {
    struct Dispatch {
        std::optional<QString> status;
        std::optional<QString> error;
    };
    struct Metadata {
        std::optional<Dispatch> dispatch;
    };
    QString messageId;
    QString conversationId;
    std::optional<Metadata> metadata;

    bool isHandedOver() const {
        const auto dispatch = metadata ? metadata->dispatch : std::nullopt;
        return !dispatch || (dispatch->status != u"none" && !dispatch->error);
    }
};
BOOST_DESCRIBE_STRUCT(Receipt::Dispatch, (), (status, error))
BOOST_DESCRIBE_STRUCT(Receipt::Metadata, (), (dispatch))
BOOST_DESCRIBE_STRUCT(Receipt, (), (messageId, conversationId, metadata))

/// The service may change the case of an id.
bool isSameRequest(const std::optional<QString>& one, const QString& other) {
    return one && one->compare(other, Qt::CaseInsensitive) == 0;
}

/// Whether this message shows that the agent has answered, or that there is nothing left to pass on.
bool endsRetry(const ChatMessage& message, const VynReplyRetries::Item& item) {
    if (message.messageId == item.message)
        return message.recalled() || !message.visible();
    if (!message.isVyn())
        return false;
    const auto& metadata = message.metadata;
    return message.parentId == item.message ||
           (metadata && (metadata->wakeSourceMessageId == item.message ||
                         isSameRequest(metadata->runRequestId, item.id) ||
                         (metadata->settledSourceMessageIds &&
                          metadata->settledSourceMessageIds->contains(item.message))));
}

bool isStillMeant(const ChatMessage& message, const VynReplyRetries::Item& item,
                  const Conversation& conversation) {
    return message.conversationId == conversation.id() && message.messageId == item.message &&
           isSameRequest(message.sendID(), item.id) && message.isOwn(conversation.accountID()) &&
           message.visible() && !message.recalled();
}

bool isTooOld(const ChatMessage& message) {
    const auto sent = message.date();
    const auto age = sent ? sent->secsTo(Clock::date()) : maxWait;
    return age < -maxClockError || age >= maxWait;
}

} // namespace

VynReplyRetries::VynReplyRetries(Session session)
    : SessionPart(std::move(session)) {
    auto& notifier = this->session.get<ChatHistoryNotifier>();
    connect(&notifier, &ChatHistoryNotifier::messagesLoaded, this, &VynReplyRetries::reconcile);
    connect(&notifier, &ChatHistoryNotifier::messageRemoved, this,
            [this](const QString& conversation, const QString& message) {
                removeMessage(message, conversation);
            });
    connect(&notifier, &ChatHistoryNotifier::historyReset, this,
            [this](const QString& conversation, Conversation::Reset reason) {
                if (reason != Conversation::Reset::shortened)
                    clear(conversation);
            });
}

Task<> VynReplyRetries::send(APIRequest request, Outgoing row, std::shared_ptr<Conversation> conversation) {
    const auto chat = conversation->id();
    removedDuringSend[chat].clear();
    const auto done = qScopeGuard([&] { removedDuringSend.erase(chat); });
    try {
        co_await conversation->session.perform(request);
    } catch (const VynDeliveryFailure& failure) {
        if (!row.isSentAs(failure.requestId))
            throw NetworkError(NetworkError::Kind::invalidResponse);
        const auto removed = removedDuringSend.find(chat);
        const bool isGone = removed == removedDuringSend.end() || removed->second.contains(failure.messageId);
        if (isGone || !conversation->session.token() || conversation->accessDenied)
            co_return;
        deliveryLog.info("Saved without handoff %1 retryable %2", row.id(), failure.retryable);
        auto waiting = pending.value();
        waiting[chat].push_back({.id = row.id(),
                                 .message = failure.messageId,
                                 .preview = row.preview(),
                                 .request = request,
                                 .available = failure.retryable,
                                 .status = translated("Saved. Vyn couldn’t receive this message.")});
        pending = std::move(waiting);
        reconcile(chat, conversation->history.loaded().messages);
        scope.start(explain(row.id(), chat));
    }
}

Task<VynReplyRetries::Start> VynReplyRetries::startOf(QString conversation) {
    try {
        if (agentHere)
            co_return co_await agentHere(conversation);
    } catch (const std::exception&) {
        // Show the message even if nobody can start the agent.
    }
    co_return {};
}

Task<bool> VynReplyRetries::wake(QString conversation) {
    const auto start = co_await startOf(conversation);
    try {
        if (start)
            co_await start();
        co_return true;
    } catch (const std::exception&) {
        co_return false;
    }
}

Task<> VynReplyRetries::explain(QString id, QString conversation) {
    if (co_await startOf(conversation))
        update(id, conversation,
               [](Item& item) { item.status = translated("Saved. Vyn is off on this computer."); });
}

std::optional<VynReplyRetries::Item> VynReplyRetries::first(const QString& conversation) const {
    const auto& waiting = pending.value();
    const auto items = waiting.find(conversation);
    return items == waiting.end() ? std::nullopt : std::optional(items->second.front());
}

Task<> VynReplyRetries::retry(QString id, std::shared_ptr<Conversation> conversation) {
    const auto chat = conversation->id();
    const auto maySend = [&] {
        return conversation->session.token() && !conversation->membership.postingRestriction();
    };
    const auto isFirst = [&] { return first(chat) && first(chat)->id == id; };
    if (!maySend() || !isFirst() || !first(chat)->available || first(chat)->working)
        co_return;
    auto item = *first(chat);
    const auto write = [&] { update(id, chat, [&](Item& known) { known = item; }); };
    item.working = true;
    write();
    item.working = false;
    const auto done = qScopeGuard(write);
    deliveryLog.info("Retrying handoff %1", id);

    bool isHandedOver = false;
    auto unreached = translated("Vyn is still unavailable.");
    try {
        const auto message = co_await conversation->session.read<ChatMessage>(
            APIRequest("/messages/" + pathSegment(item.message), HTTPMethod::get));
        if (!maySend() || !isFirst() || !isStillMeant(message, item, *conversation)) {
            dismiss(id, chat);
            co_return;
        }
        if (isTooOld(message)) {
            item.available = false;
            item.status = translated("Saved. Retry expired.");
            co_return;
        }
        if (!co_await wake(chat))
            unreached = translated("Vyn is still off. Reconnect in Computer.");
        // After its start, the agent may have answered without our help.
        if (!isFirst())
            co_return;
        const auto receipt = co_await conversation->session.read<Receipt>(item.request);
        if (receipt.messageId != item.message || receipt.conversationId != chat)
            throw NetworkError(NetworkError::Kind::invalidResponse);
        isHandedOver = receipt.isHandedOver();
        if (!isHandedOver)
            item.status = unreached;
    } catch (const VynDeliveryFailure& failure) {
        item.available =
            failure.retryable && isSameRequest(failure.requestId, id) && failure.messageId == item.message;
        item.status = unreached;
    } catch (const std::exception& error) {
        if (NetworkError::is(error, NetworkError::Kind::unavailable)) {
            dismiss(id, chat);
            co_return;
        }
        item.status = translated("Couldn’t confirm delivery to Vyn.");
    }
    if (!isHandedOver) {
        deliveryLog.error("Retry unconfirmed %1", id);
        co_return;
    }
    deliveryLog.info("Retry acknowledged %1", id);
    dismiss(id, chat);
    co_await conversation->historySync.load({});
}

void VynReplyRetries::dismiss(const QString& id, const QString& conversation) {
    eraseIf(conversation, [&](const Item& item) { return item.id == id; });
}

void VynReplyRetries::reconcile(const QString& conversation, const std::vector<SharedMessage>& messages) {
    eraseIf(conversation, [&](const Item& item) {
        return std::ranges::any_of(messages,
                                   [&](const SharedMessage& message) { return endsRetry(*message, item); });
    });
}

void VynReplyRetries::removeMessage(const QString& id, const QString& conversation) {
    if (const auto removed = removedDuringSend.find(conversation); removed != removedDuringSend.end())
        removed->second.insert(id);
    eraseIf(conversation, [&](const Item& item) { return item.message == id; });
}

void VynReplyRetries::clear(const QString& conversation) {
    removedDuringSend.erase(conversation);
    eraseIf(conversation, [](const Item&) { return true; });
}

void VynReplyRetries::update(const QString& id, const QString& conversation,
                             const std::function<void(Item&)>& change) {
    auto waiting = pending.value();
    for (auto& item : waiting[conversation])
        if (item.id == id) {
            change(item);
            pending = std::move(waiting);
            return;
        }
}

void VynReplyRetries::eraseIf(const QString& conversation, const std::function<bool(const Item&)>& isOver) {
    if (!pending.value().contains(conversation))
        return;
    auto waiting = pending.value();
    if (std::erase_if(waiting[conversation], isOver) == 0)
        return;
    if (waiting[conversation].empty())
        waiting.erase(conversation);
    pending = std::move(waiting);
}

#include "moc_VynReplyRetries.cpp"
