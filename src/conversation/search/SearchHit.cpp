#include "SearchHit.h"

#include "DateText.h"
#include "FaceCodes.h"
#include "MessageSummary.h"
#include "SearchText.h"
#include "SearchedChats.h"
#include "Translated.h"

namespace {

/// The maximum number of messages in the overview.
constexpr int maxMessages = 3;

std::vector<SearchHit> summed(std::vector<SearchHit> hits) {
    for (auto& hit : hits) {
        QStringList texts{hit.title, hit.author, hit.preview, hit.note};
        texts.removeAll(QString());
        hit.summary = FaceCodes::plain(texts.join(", "));
    }
    return hits;
}

} // namespace

std::vector<SearchHit> SearchHit::ofChats(const std::vector<ChatSearchPage::Match>& matches) {
    std::vector<SearchHit> hits;
    for (const auto& match : matches)
        if (match.matchType == u"name")
            hits.push_back({.id = match.conversation.conversationId,
                            .section = translated("Chats"),
                            .chat = match.conversation,
                            .title = match.conversation.name()});
    int messages = 0;
    for (const auto& [chat, message, count, type] : matches)
        if (message && searchable(*message) && messages++ < maxMessages)
            hits.push_back(
                {.id = message->messageId,
                 .section = translated("Messages"),
                 .chat = chat,
                 .message = message->messageId,
                 .title = chat.name(),
                 .note = count > 1 ? translated("%1 matches").arg(QLocale().toString(count)) : QString(),
                 .preview = plainLine(foundText(*message))});
    return summed(std::move(hits));
}

std::vector<SearchHit> SearchHit::ofMessages(const std::vector<SharedMessage>& messages,
                                             const SearchedChats& conversations) {
    // Only determine the time zone once, because this takes longer than everything else here.
    const auto zone = QTimeZone::systemTimeZone();
    std::vector<SearchHit> hits;
    for (const auto& message : messages) {
        const auto date = message->date();
        const auto* const chat = conversations.find(message->conversationId);
        hits.push_back({.id = message->messageId,
                        .chat = chat ? *chat : Chat(),
                        .message = message->messageId,
                        .title = chat ? chat->name() : message->author.name(),
                        .note = date ? dateText(*date, "MMMdjmm", zone) : QString(),
                        .author = chat ? message->author.name() : QString(),
                        .preview = plainLine(foundText(*message))});
    }
    return summed(std::move(hits));
}
