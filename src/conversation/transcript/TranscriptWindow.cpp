#include "TranscriptWindow.h"

#include <algorithm>

namespace {

constexpr size_t newest = 40;
constexpr size_t context = 20;
// Rows of a group are higher, because they include names, avatars and reactions.
constexpr size_t groupStep = 12;
constexpr size_t directStep = 32;

size_t before(size_t index, size_t count) {
    return index - std::min(index, count);
}

qint64 sequence(const SharedMessage& message) {
    return message->sequenceId;
}

} // namespace

size_t TranscriptWindow::start(const Messages& messages) const {
    const auto latest = before(messages.size(), newest);
    if (!oldest)
        return latest;
    const auto end = messages.begin() + ptrdiff_t(latest);
    return size_t(std::ranges::lower_bound(messages.begin(), end, *oldest, {}, sequence) - messages.begin());
}

void TranscriptWindow::include(const std::optional<QString>& id, const Messages& messages) {
    if (messages.empty())
        return;
    auto first = start(messages);
    if (id) {
        const auto found = std::ranges::find(messages, *id, &ChatMessage::messageId);
        if (found != messages.end())
            first = std::min(first, before(size_t(found - messages.begin()), context));
    }
    oldest = sequence(messages[first]);
}

bool TranscriptWindow::revealEarlier(const Messages& messages, bool group) {
    const auto first = start(messages);
    if (first == 0)
        return false;
    oldest = sequence(messages[before(first, group ? groupStep : directStep)]);
    return true;
}
