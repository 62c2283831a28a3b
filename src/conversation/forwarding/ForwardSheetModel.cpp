#include "ForwardSheetModel.h"

#include "ChatHistory.h"
#include "MessageActions.h"
#include "MessageForwards.h"

#include <algorithm>

ForwardSheetModel::ForwardSheetModel() {
    together = true;
    combinable.setBinding([this] { return count > 1 && size_t(count) <= ForwardSelection::maxCombined; });
    combined.setBinding([this] { return combinable && together; });
    locked.setBinding([this] {
        return !copies->delivered.value().empty() || targets.value().size() > ForwardSelection::maxTargets;
    });
    sent.setBinding([this] {
        const auto& chats = copies->finished.value();
        return QStringList(chats.begin(), chats.end());
    });
    note.setBinding([this] {
        if (!hasExpired)
            return QString();
        return combined ? tr("Expired files are skipped. Their names may still appear.")
                        : tr("Expired attachments won’t be sent.");
    });
}

void ForwardSheetModel::begin() {
    conversation->get<MessageActions>().page = this;
    error.setBinding([this] { return conversation->get<MessageActions>().error.value(); });
    std::vector<SharedMessage> chosen;
    for (const auto& id : messages.value())
        if (const auto message = conversation->history.loadedMessage(id))
            chosen.push_back(*message);
    selection.emplace(std::move(chosen));
    count = int(selection->messages.size());
    hasExpired = std::ranges::any_of(selection->messages, [](const SharedMessage& message) {
        return std::ranges::any_of(message->content.attachments(), &MessagePart::expired);
    });
}

void ForwardSheetModel::forward() {
    if (!targets.value().isEmpty())
        sending.begin([this] { return send(); });
}

void ForwardSheetModel::dismissError() {
    conversation->get<MessageActions>().error = QString();
}

Task<> ForwardSheetModel::send() {
    const auto chats = targets.value();
    const bool complete = co_await conversation->get<MessageForwards>().begin(
        {.selection = *selection,
         .targets = QSet<QString>(chats.begin(), chats.end()),
         .combined = combined,
         .copies = copies});
    if (complete)
        Q_EMIT forwarded();
}

#include "moc_ForwardSheetModel.cpp"
