#include "MessageVisibility.h"

void MessageVisibility::update(const QStringList& seen, const QString& last) {
    ids = QSet<QString>(seen.begin(), seen.end());
    if (!ids.isEmpty())
        anchorCandidates = ids;
    end = ids.contains(last) ? last : QString();
}

QString MessageVisibility::first(const History& history) const {
    for (const auto& message : history.messages)
        if (anchorCandidates.contains(message->messageId))
            return message->messageId;
    return {};
}
