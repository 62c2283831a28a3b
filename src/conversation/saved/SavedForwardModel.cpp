#include "SavedForwardModel.h"

#include "ChatDestination.h"
#include "Inbox.h"
#include "SavedMessages.h"
#include "UserInput.h"

#include <algorithm>

void SavedForwardModel::begin() {
    items = list->selected();
    incomplete = std::ranges::any_of(items, [](const SavedMessage& save) {
        return std::ranges::any_of(save.files, &SavedMessage::File::missing);
    });
}

void SavedForwardModel::forward() {
    const auto row = targets.value().isEmpty() ? std::nullopt : store->inbox.row(targets.value().front());
    if (!row || sending.running)
        return;
    store->select(*row);
    sending.begin([this, conversation = store->retainedConversation(row->conversationId)] {
        return send(conversation);
    });
}

Task<> SavedForwardModel::send(std::shared_ptr<Conversation> conversation) {
    const UserAction userAction;
    co_await store->session.get<SavedMessages>().forward(items, conversation);
    if (userAction.isLatest())
        store->session.get<ChatDestination>().open(conversation->id());
    Q_EMIT forwarded();
}

#include "moc_SavedForwardModel.cpp"
