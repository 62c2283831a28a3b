#include "SharedMediaModel.h"

#include "ChatHistory.h"
#include "ChatMessage.h"
#include "HistorySync.h"
#include "MediaElements.h"
#include "MediaItems.h"
#include "MediaPreviews.h"
#include "MediaSize.h"
#include "NetworkError.h"
#include "SharedLinks.h"
#include "Worker.h"

#include <ranges>

SharedMediaModel::~SharedMediaModel() = default;

void SharedMediaModel::begin() {
    chat = conversation->shared_from_this();
    older = std::make_unique<SharedHistory>(chat);
    followState();
    category.onChange(this, [this] {
        older->resume();
        update();
        loadOlder();
    });
    atEnd.onChange(this, &SharedMediaModel::loadOlder);
    update();
    followHistory();
}

/// Loads older messages once the chat has its first page, which may contain nothing for the list.
void SharedMediaModel::followHistory() {
    history.observe([this] { older->cursor(); });
    loadOlder();
}

void SharedMediaModel::followState() {
    denied.setBinding([this] { return chat->accessDenied.value(); });
    busy.setBinding([this] {
        return !denied && failure.value().isEmpty() &&
               (indexing || chat->historySync.loading || (older->cursor() && !older->paused()));
    });
    paused.setBinding(
        [this] { return !busy && older->paused() && older->cursor() && failure.value().isEmpty(); });
    failure.setBinding([this]() -> QString {
        const auto& sync = chat->historySync;
        if (denied || sync.loading)
            return {};
        if (!sync.error.value().isEmpty() && chat->history.rows().empty())
            return sync.offline() ? tr("Offline") : tr("Couldn’t load messages");
        return older->error;
    });
    empty.setBinding([this] {
        const int found = category == photoCategory ? photos.count : entries.count;
        return found == 0 && !denied && !busy && !paused && failure.value().isEmpty();
    });
}

void SharedMediaModel::update() {
    if (category == photoCategory) {
        std::vector<SharedPhoto> found;
        rows.observe([&] { found = sharedPhotos(); });
        photos.set(std::move(found));
        return;
    }
    std::vector<SharedMessage> messages;
    rows.observe([&] { messages = chat->history.loadedRows(); });
    if (category == linkCategory && messages != indexed) {
        indexing = true;
        index.reset();
        index = scope.start(indexLinks(messages));
    }
    std::vector<SharedEntry> found;
    for (const auto& message : messages | std::views::reverse)
        if (auto entry = entryOf(*message); !entry.elements.empty() || !entry.links.empty())
            found.push_back(std::move(entry));
    entries.set(std::move(found));
}

std::vector<SharedPhoto> SharedMediaModel::sharedPhotos() const {
    std::vector<SharedPhoto> found;
    const auto items = chat->get<MediaItems>().photos();
    for (const auto& item : items | std::views::reverse)
        found.push_back(
            {.id = QStringLiteral("%1/%2").arg(item.id.message).arg(item.id.index),
             .message = item.id.message,
             .media = item,
             .size = displaySize(item.part, maximumMediaSize, chat->get<MediaPreviews>().size(item))});
    return found;
}

SharedEntry SharedMediaModel::entryOf(const ChatMessage& message) const {
    SharedEntry entry{.message = message.messageId, .author = message.author.name()};
    if (category == linkCategory) {
        const auto known = links.find(message.messageId);
        entry.links = known == links.end() ? QStringList() : known->second;
        return entry;
    }
    if (!message.visible() || message.recalled())
        return entry;
    const auto attachments = message.content.attachments();
    for (int place = 0; place < int(attachments.size()); ++place) {
        const auto& part = attachments[size_t(place)];
        const bool isPhoto = part.type == u"image" || part.type == u"image_content";
        if (!isPhoto && (part.type == u"video") == (category == videoCategory))
            entry.elements.append(mediaElement(part, *chat, {message.messageId, place}));
    }
    return entry;
}

Task<> SharedMediaModel::indexLinks(std::vector<SharedMessage> messages) {
    const auto isWanted = std::make_shared<std::atomic<bool>>(true);
    const auto end = qScopeGuard([isWanted] { *isWanted = false; });
    links = co_await inBackground([messages, isWanted] {
        LinkIndex found;
        for (const auto& message : messages) {
            if (!*isWanted)
                break;
            for (const auto& link : sharedLinks(*message))
                found[message->messageId].append(link.toString());
        }
        return found;
    });
    indexed = std::move(messages);
    indexing = false;
    update();
}

void SharedMediaModel::resume() {
    older->resume();
    loadOlder();
}

void SharedMediaModel::retry() {
    if (older->error.value().isEmpty()) {
        scope.start([conversation = chat]() -> Task<> { co_await conversation->historySync.load({}); });
        return;
    }
    older->error = QString();
    loadOlder();
}

void SharedMediaModel::loadOlder() {
    if (!loading)
        loading = scope.start(loadWhileSeen());
}

Task<> SharedMediaModel::loadWhileSeen() {
    while (atEnd && older->cursor() && !older->paused() && older->error.value().isEmpty()) {
        co_await older->advance();
        update();
        // Wait until the list has taken the new entries, and has updated `atEnd`.
        co_await sleepFor(50ms);
    }
}

#include "moc_SharedMediaModel.cpp"
