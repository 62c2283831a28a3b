#include "InterruptedReads.h"

#include "KeyValueStore.h"

#include <algorithm>

namespace {

QString readsKey(const QString& account) {
    return "interruptedReads." + account;
}

} // namespace

InterruptedReads::Marker::Marker(const QString& chat, const QString& message, const std::optional<Chat>& row)
    : chat(chat)
    , message(message) {
    if (row) {
        membership = row->historyMembershipId;
        cleared = row->historyClearedSeq.value_or(0);
    }
}

bool InterruptedReads::Marker::matches(const Chat& row) const {
    if (row.conversationId != chat || !row.visible())
        return false;
    if (!cleared && row.lastMessageId == message)
        return true;
    return row.historyMembershipId == membership && row.historyClearedSeq.value_or(0) == cleared.value_or(0);
}

InterruptedReads::InterruptedReads(const QString& account)
    : key(readsKey(account))
    , markers(KeyValueStore::standard().value<std::vector<Marker>>(key).value_or(std::vector<Marker>())) {}

void InterruptedReads::remember(const Marker& marker) {
    if (std::ranges::find(markers, marker) != markers.end())
        return;
    markers.push_back(marker);
    save();
}

void InterruptedReads::forget(const QString& chat, const std::optional<QString>& message) {
    if (std::erase_if(markers, [&](const Marker& marker) {
            return marker.chat == chat && (!message || marker.message == *message);
        }))
        save();
}

void InterruptedReads::save() const {
    if (markers.empty())
        KeyValueStore::standard().remove(key);
    else
        KeyValueStore::standard().setValue(key, markers);
}
