#include "QuoteLabelModel.h"

#include "Characters.h"
#include "ChatHistory.h"
#include "MarkdownDocument.h"
#include "Quotes.h"

QuoteLabelModel::QuoteLabelModel() {
    name.setBinding([this] {
        const auto message = original();
        return message ? (*message)->author.name() : QString();
    });
    text.setBinding([this] {
        const auto message = original();
        return message ? MarkdownDocument::quote(firstCharacters((*message)->preview(), 200))
                       : tr("Original unavailable");
    });
    revision.setBinding([this] { return conversation.value() ? conversation->revision.value() : 0; });
    isMissing.setBinding([this] { return !original(); });
    conversation.onChange(this, &QuoteLabelModel::fetch);
    messageId.onChange(this, &QuoteLabelModel::fetch);
    revision.onChange(this, &QuoteLabelModel::fetch);
    isMissing.onChange(this, [this] {
        if (isMissing)
            fetch();
    });
}

std::optional<SharedMessage> QuoteLabelModel::original() const {
    return conversation.value() && !messageId.value().isEmpty() ? conversation->history.original(messageId)
                                                                : std::nullopt;
}

void QuoteLabelModel::fetch() {
    fetching.reset();
    if (conversation.value() && !messageId.value().isEmpty())
        fetching = scope.start(conversation->quotes.fetch(messageId));
}

#include "moc_QuoteLabelModel.cpp"
