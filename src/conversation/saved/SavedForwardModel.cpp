#include "SavedForwardModel.h"

#include "ChatDestination.h"
#include "Failure.h"
#include "Inbox.h"
#include "SavedMessages.h"

#include <algorithm>

void SavedForwardModel::componentComplete() {
    items = list->selected();
    incomplete = std::ranges::any_of(items, [](const SavedMessage& save) {
        return std::ranges::any_of(save.files, &SavedMessage::File::missing);
    });
}

void SavedForwardModel::forward() {
    const auto row = targets.value().isEmpty() ? std::nullopt : store->inbox.row(targets.value().front());
    if (!row || sending)
        return;
    sending = true;
    store->select(*row);
    scope.start(send(store->retainedRoom(row->conversationId)));
}

Task<> SavedForwardModel::send(std::shared_ptr<Conversation> room) {
    try {
        co_await store->session.get<SavedMessages>().forward(items, room);
        store->session.get<ChatDestination>().open(room->id());
        Q_EMIT forwarded();
    } catch (const std::exception& failure) {
        error = describe(failure);
    }
    sending = false;
}

#include "moc_SavedForwardModel.cpp"
