#include "MessageSelection.h"

#include "MessageActions.h"
#include "MessageRules.h"
#include "TranscriptState.h"

namespace {

constexpr qsizetype maximum = 100;

} // namespace

MessageSelection::MessageSelection(TranscriptState& timeline)
    : timeline(timeline) {
    active.setBinding([this] { return chosen.value().has_value(); });
}

std::vector<SharedMessage> MessageSelection::messages() const {
    std::vector<SharedMessage> selected;
    if (const auto& ids = chosen.value())
        for (const auto& message : timeline.rows())
            if (ids->contains(message->messageId) && selectable(*message))
                selected.push_back(message);
    return selected;
}

void MessageSelection::begin(const QString& message) {
    chosen = QSet{message};
}

void MessageSelection::toggle(const QString& message) {
    if (!active)
        return;
    auto ids = *chosen.value();
    if (!ids.remove(message)) {
        if (ids.size() >= maximum) {
            timeline.conversation->get<MessageActions>().error = tr("Select up to 100 messages.");
            return;
        }
        ids.insert(message);
    }
    chosen = ids;
}

void MessageSelection::end() {
    chosen = std::nullopt;
}

void MessageSelection::endOf(const QStringList& messages) {
    if (chosen.value() == QSet(messages.begin(), messages.end()))
        end();
}

#include "moc_MessageSelection.cpp"
