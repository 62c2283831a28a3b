#include "PinnedMessagesModel.h"

#include "MessageLists.h"
#include "MessagePins.h"

#include <algorithm>

void PinnedMessagesModel::begin() {
    loading = true;
    busy.setBinding([this] { return !conversation->get<MessagePins>().changing.value().isEmpty(); });
    load();
}

void PinnedMessagesModel::load() {
    listChange.observe([this] { conversation->get<MessageLists>().revision.value(); });
    scope.start(reloads.now());
}

Task<> PinnedMessagesModel::fetch() {
    // If there is already a list, it stays visible until the new one has been loaded.
    loading = !error.value().isEmpty() || loading;
    error = QString();
    try {
        messages = co_await conversation->get<MessagePins>().pinnedMessages();
    } catch (const std::exception& failure) {
        messages.clear();
        error = describe(failure);
    }
    show();
    loading = false;
}

void PinnedMessagesModel::show() {
    std::vector<Row> list;
    roleChange.observe([&] {
        for (const auto& message : messages)
            list.push_back({MessageSummary::of(message), conversation->get<MessagePins>().canPin(message)});
    });
    rows.set(std::move(list));
}

void PinnedMessagesModel::unpin(const QString& message) {
    const auto known = std::ranges::find(messages, message, &ChatMessage::messageId);
    if (known != messages.end())
        conversation->get<MessagePins>().change(false, *known);
}

#include "moc_PinnedMessagesModel.cpp"
