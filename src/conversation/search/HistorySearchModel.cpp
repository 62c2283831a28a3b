#include "HistorySearchModel.h"

#include "ChatHistory.h"
#include "ChatVisits.h"
#include "HistorySync.h"

void HistorySearchModel::begin() {
    hasDays.setBinding([this] {
        return !conversation->historySync.initial() || !conversation->history.loaded().messages.empty();
    });
    if (ownWindow)
        return;
    if (const auto search = store->read_visits()->takeSearch(conversation->id())) {
        query.restore(*search);
        // Delayed, because the window doesn't know the chat's view yet.
        QMetaObject::invokeMethod(this, &HistorySearchModel::restored, Qt::QueuedConnection);
    }
}

void HistorySearchModel::leave() {
    if (ownWindow)
        return;
    const auto now = query.place();
    store->read_visits()->record(now.query.term().isEmpty() ? std::nullopt : std::optional(now));
}

Task<> HistorySearchModel::move(bool back) {
    using Direction = ChatVisits::Direction;
    if (co_await store->read_visits()->move(back ? Direction::back : Direction::forward, query.place()))
        Q_EMIT moved();
}

void HistorySearchModel::goBack() {
    moving = scope.start(move(true));
}

void HistorySearchModel::goForward() {
    moving = scope.start(move(false));
}

#include "moc_HistorySearchModel.cpp"
