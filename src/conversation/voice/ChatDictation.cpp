#include "ChatDictation.h"

std::optional<ChatMentionDraft> ChatDictation::inserting(const QString& text, const ChatMentionDraft& draft,
                                                         const QString& request) const {
    const auto said = text.trimmed();
    const auto& place = original.selection;
    if (said.isEmpty() || request != requestID || draft.text != original.text ||
        draft.tokens != original.tokens || place.location < 0 || place.end() > original.text.size())
        return std::nullopt;
    auto changed = original;
    changed.updateText(QString(original.text).replace(place.location, place.length, said));
    changed.selection = {place.location + said.size(), 0};
    return changed;
}
