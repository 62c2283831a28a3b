#include "WaitingChatsModel.h"

#include "Mentions.h"
#include "NotificationInbox.h"

WaitingChatsModel::WaitingChatsModel() {
    error.setBinding([this] {
        const auto ofList = found.value() ? found->error.value() : QString();
        return ofList.isEmpty() ? mentionError.value() : ofList;
    });
    loading.setBinding([this] { return found.value() && found->loading; });
}

void WaitingChatsModel::begin() {
    const auto& session = store->session;
    focus = makeSharedDeletedLater<InboxFocus>(session);
    focus->choose(approvals ? InboxFilter::approvals : InboxFilter::mentions);
    found = focus.get();
    const auto load = [this] { scope.start(reloads.now()); };
    const auto again = [this] { found->revision = found->revision + 1; };
    focus->revision.onChange(this, load);
    if (!approvals)
        session.get<NotificationInbox>().revision.onChange(this, again);
    load();
    update();
}

void WaitingChatsModel::update() {
    std::vector<MentioningChat> next;
    sources.observe([&] {
        for (const auto& chat : found->rows())
            next.push_back({.id = chat.conversationId, .name = chat.name(), .chat = chat});
    });
    mentions.set(std::move(next));
}

void WaitingChatsModel::open(int row) {
    if (row < 0 || row >= mentions.rowCount() || mentions.at(row).id == opening)
        return;
    const auto chat = mentions.at(row).chat;
    mentionError = QString();
    opening = chat.conversationId;
    showing.reset();
    showing = scope.start(show(chat));
}

Task<> WaitingChatsModel::show(Chat chat) {
    try {
        co_await store->session.get<Mentions>().open(chat);
        Q_EMIT opened();
    } catch (const std::exception& failure) {
        mentionError = describe(failure);
        opening = QString();
    }
}

void WaitingChatsModel::loadMore() {
    found->nextPage();
}

void WaitingChatsModel::retry() {
    mentionError = QString();
    found->revision = found->revision + 1;
}

#include "moc_WaitingChatsModel.cpp"
