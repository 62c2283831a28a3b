#include "SharedHistory.h"

#include "HistoryPassage.h"
#include "LostReply.h"
#include "SharedLinks.h"
#include "StoredHistory.h"

#include <QCoreApplication>

SharedHistory::SharedHistory(std::shared_ptr<Conversation> conversation)
    : conversation(std::move(conversation)) {}

std::optional<QString> SharedHistory::cursor() const {
    if (conversation->accessDenied)
        return std::nullopt;
    return next.value() ? next.value()->cursor : conversation->history.loaded().cursor;
}

Task<> SharedHistory::advance() {
    const auto before = cursor();
    if (paused() || !before)
        co_return;
    error = QString();
    std::optional<bool> isOffline;
    try {
        const auto page = co_await HistoryPassage::older(conversation.get(), *before);
        // Another page was faster, or the history was reset.
        if (cursor() != before)
            co_return;
        if (std::ranges::any_of(page->rows(), [](const SharedMessage& message) {
                return !message->content.attachments().empty() || !sharedLinks(*message).empty();
            }))
            pages.push_back(page);
        next = Place{page->history().cursor};
        loaded = loaded + 1;
    } catch (const std::exception& failure) {
        isOffline = isOutage(failure);
    }
    if (isOffline)
        co_await fail(*isOffline);
}

Task<> SharedHistory::fail(bool isOffline) {
    if (isOffline)
        co_await conversation->get<StoredHistory>().restoreOlder();
    if (cursor())
        error = isOffline ? QCoreApplication::translate("SharedHistory", "Offline")
                          : QCoreApplication::translate("SharedHistory", "Couldn’t load more");
}
