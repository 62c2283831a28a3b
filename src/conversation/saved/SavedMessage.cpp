#include "SavedMessage.h"

#include "ArtifactLink.h"
#include "ChatMessage.h"
#include "FoldedText.h"

#include <QCoreApplication>
#include <algorithm>

SavedMessage SavedMessage::of(const ChatMessage& message, const QString& chat) {
    return {.message = message.messageId,
            .room = message.conversationId,
            .chat = chat,
            .sender = message.author.name(),
            .date = message.date(),
            .text = artifacts(message).empty() ? message.content.displayText() : message.preview(),
            .sharedParts = message.content.sharedParts};
}

std::vector<SharedCard> SavedMessage::cards() const {
    return ::cards(sharedParts);
}

QString SavedMessage::caption() const {
    return ::caption(cards(), text);
}

QString SavedMessage::preview() const {
    if (const auto words = caption(); !words.isEmpty())
        return words;
    const auto shared = cards();
    if (const auto title = shared.empty() ? std::nullopt : shared.front().title())
        return *title;
    return files.empty() ? QCoreApplication::translate("SavedMessage", "Attachment") : files.front().name;
}

bool SavedMessage::matches(const QString& query) const {
    const auto has = [wanted = foldedForSearch(query)](const QString& text) {
        return foldedForSearch(text).contains(wanted);
    };
    const auto leadsThere = [&](const SharedCard::Destination& destination) {
        return has(destination.title) || has(destination.subtitle.value_or(QString()));
    };
    return has(sender) || has(chat) || has(text) ||
           std::ranges::any_of(cards(),
                               [&](const SharedCard& card) {
                                   return std::ranges::any_of(card.destinations(), leadsThere);
                               }) ||
           std::ranges::any_of(files, has, &File::name);
}

bool SavedMessage::canForward() const {
    return !text.trimmed().isEmpty() || !cards().empty() ||
           std::ranges::any_of(files, [](const File& file) { return !file.missing; });
}

std::vector<SharedPart> SavedMessage::forwardingParts() const {
    std::vector<SharedPart> parts;
    auto file = files.begin();
    for (const auto& part : sharedParts ? *sharedParts : std::vector<SharedPart>()) {
        const bool isFile = !part.card() && !std::holds_alternative<QString>(part.value);
        if (!isFile || file == files.end() || !file->missing)
            parts.push_back(part);
        if (isFile && file != files.end())
            ++file;
    }
    return parts;
}
