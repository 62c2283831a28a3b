#include "ForwardFormModel.h"

#include "ForwardSelection.h"
#include "Inbox.h"
#include "InboxLookup.h"
#include "RecentForwards.h"
#include "SearchText.h"

#include <QRegularExpression>
#include <algorithm>

namespace {

bool contains(const QList<Chat>& chats, const QString& id) {
    return std::ranges::find(chats, id, &Chat::conversationId) != chats.end();
}

} // namespace

ForwardFormModel::ForwardFormModel() {
    showsRecent = true;
    hasOlder.setBinding([this] { return store.value() && store->inbox.more; });
    loadingOlder.setBinding([this] { return store.value() && store->inbox.loadingOlder; });
    store.onChange(this, [this] {
        update();
        scope.start(load());
    });
    loadingOlder.onChange(this, &ForwardFormModel::continueLoading);
    search.onChange(this, [this] {
        // Clear the selection, because the search could hide the selected chat.
        if (!multiple)
            selected = QStringList();
    });
}

Task<> ForwardFormModel::load() {
    if (!store.value() || !showsRecent)
        co_return;
    const auto session = store->session;
    const auto ids = co_await session.get<RecentForwards>().ids();
    recentIDs = ids;
    if (!multiple || !store->inbox.more)
        co_return;
    QSet<QString> missing(ids.begin(), ids.end());
    missing.removeIf([this](const QString& id) { return contains(store->inbox.chats, id); });
    try {
        older = co_await lookupInboxRows(session, missing);
    } catch (const std::exception&) {
        // Without this response, these chats aren't offered.
    }
}

void ForwardFormModel::update() {
    std::vector<ForwardChoice> next;
    sources.observe([&] {
        if (!store.value())
            return;
        next = shown();
        canForward = isReady();
    });
    choices.set(std::move(next));
}

std::vector<ForwardChoice> ForwardFormModel::shown() const {
    const auto recent = recentChats();
    auto chats = store->inbox.chats.value();
    erase_if(chats, [&](const Chat& chat) { return contains(recent, chat.conversationId); });

    std::vector<ForwardChoice> rows;
    const auto words = foldedForSearch(search).split(QRegularExpression("\\s+"), Qt::SkipEmptyParts);
    if (words.isEmpty()) {
        for (const auto& chat : recent) {
            rows.push_back(choice(chat));
            rows.back().section = tr("Recent Forwards");
            rows.back().recent = true;
        }
        for (const auto& chat : chats) {
            rows.push_back(choice(chat));
            rows.back().section = recent.empty() ? QString() : tr("Chats");
        }
        return rows;
    }
    for (const auto& chat : recent + chats) {
        const auto name = foldedForSearch(chat.name());
        if ((multiple && selected.value().contains(chat.conversationId)) ||
            std::ranges::all_of(words, [&](const QString& word) { return name.contains(word); }))
            rows.push_back(choice(chat));
    }
    return rows;
}

QList<Chat> ForwardFormModel::recentChats() const {
    QList<Chat> chats;
    for (const auto& id : recentIDs.value()) {
        const auto& others = older.value();
        const auto further = std::ranges::find(others, id, &Chat::conversationId);
        auto chat = store->inbox.row(id);
        if (!chat && further != others.end())
            chat = *further;
        if (!chat || !chat->visible() || store->inbox.hidden.contains(id))
            continue;
        const auto conversation = store->retainedConversation(id);
        if (!conversation || !conversation->accessDenied)
            chats.push_back(*chat);
    }
    return chats;
}

ForwardChoice ForwardFormModel::choice(const Chat& chat) const {
    const auto& id = chat.conversationId;
    const bool hasCopy = multiple && sent.value().contains(id);
    return {{.key = id,
             .name = chat.name(),
             .checked = selected.value().contains(id),
             .available = canToggle(id),
             .reason = hasCopy ? tr("Sent") : QString()},
            chat,
            ProfileSubject::of(chat),
            hasCopy};
}

bool ForwardFormModel::canToggle(const QString& chat) const {
    if (!multiple)
        return true;
    if (sent.value().contains(chat))
        return false;
    return !combined || selected.value().size() < ForwardSelection::maxTargets ||
           selected.value().contains(chat);
}

bool ForwardFormModel::isReady() const {
    const auto recent = recentChats();
    const auto isOffered = [&](const QString& id) {
        return contains(recent, id) || contains(store->inbox.chats, id);
    };
    const auto isNew = [this](const QString& id) { return !multiple || !sent.value().contains(id); };
    return std::ranges::any_of(selected.value(), isNew) && std::ranges::all_of(selected.value(), isOffered);
}

void ForwardFormModel::toggle(const QString& chat) {
    if (!canToggle(chat))
        return;
    auto chosen = selected.value();
    if (!multiple)
        chosen = {chat};
    else if (!chosen.removeOne(chat))
        chosen.append(chat);
    selected = chosen;
}

void ForwardFormModel::chooseFirst() {
    for (int row = 0; row < choices.rowCount(); ++row)
        if (const auto chat = choices.at(row); chat.available && !chat.checked)
            return toggle(chat.key);
}

void ForwardFormModel::forget(const QString& recent) {
    if (multiple && !contains(store->inbox.chats, recent)) {
        auto chosen = selected.value();
        chosen.removeOne(recent);
        selected = chosen;
    }
    store->session.get<RecentForwards>().remove(recent);
    auto ids = recentIDs.value();
    ids.removeAll(recent);
    recentIDs = ids;
}

void ForwardFormModel::loadOlder() {
    before = Counts{.loaded = store->inbox.chats.value().size(), .shown = shown().size()};
    scope.start(store->inbox.load({.older = true}));
}

void ForwardFormModel::continueLoading() {
    if (loadingOlder || !before)
        return;
    const auto last = *std::exchange(before, std::nullopt);
    // After an error, there are no new chats.
    const bool hasLoaded = store->inbox.chats.value().size() > last.loaded;
    if (hasLoaded && shown().size() == last.shown && hasOlder)
        loadOlder();
}

#include "moc_ForwardFormModel.cpp"
