#include "ForwardedHistoryModel.h"

#include "CardElements.h"
#include "DateText.h"
#include "Dates.h"
#include "ForwardedHistory.h"
#include "HistoryPreview.h"
#include "MediaElements.h"
#include "MessageDocuments.h"
#include "MessageElements.h"
#include "SharedPart.h"

namespace {

QString timeOf(const ForwardedHistory::Item& item) {
    const auto date = item.sentAt ? dateFromIso(*item.sentAt) : std::nullopt;
    return date ? dateText(*date, "yMMMdjmm") : QString();
}

ForwardedMessage messageOf(const ForwardedHistory::Item& item, Conversation& conversation) {
    const auto name = item.sender ? item.sender->displayName : std::nullopt;
    ForwardedMessage message{.sender = name.value_or(ForwardedHistoryModel::tr("Unknown")),
                             .time = timeOf(item)};
    if (item.chatHistory) {
        message.elements = {historyElement(*item.chatHistory)};
        return message;
    }
    const auto shared = cards(item.content.sharedParts);
    if (const auto text = caption(shared, item.content.displayText()); !text.isEmpty()) {
        auto& documents = conversation.get<MessageDocuments>();
        message.text = spokenText(text, documents);
        message.parts = styledParts(text, documents);
    }
    message.elements = cardElements(shared);
    // Each photo and video gets a button to save it. Files have one of their own.
    for (auto attachment : item.content.attachments()) {
        attachment.sentAt = item.sentAt;
        const auto shown = mediaElement(attachment, conversation);
        message.elements.append(shown);
        const auto kind = shown["kind"];
        if (kind == "photo" || kind == "video")
            message.elements.append(QVariantMap{{"kind", "saving"}, {"media", shown["media"]}});
    }
    return message;
}

} // namespace

void ForwardedHistoryModel::begin() {
    const auto forwarded = history.value().value<ForwardedHistory>();
    title = displayTitle(forwarded);
    std::vector<ForwardedMessage> rows;
    for (const auto& item : forwarded.items) {
        rows.push_back(messageOf(item, *conversation.value()));
        rows.back().place = int(rows.size());
    }
    messages.set(std::move(rows));
}

#include "moc_ForwardedHistoryModel.cpp"
