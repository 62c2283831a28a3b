#include "Translations.h"

#include "ChatHistory.h"
#include "MessageTranslations.h"

void Translations::translate(Conversation* conversation, const QString& message) const {
    if (const auto known = conversation->history.original(message))
        conversation->get<MessageTranslations>().translate(*known);
}

void Translations::hide(Conversation* conversation, const QString& message) const {
    if (const auto known = conversation->history.original(message))
        conversation->get<MessageTranslations>().hide(*known);
}

bool Translations::isOfLast(Conversation* conversation, const QString& message) const {
    const auto& rows = conversation->history.rows();
    return !rows.empty() && rows.back()->messageId == message;
}

#include "moc_Translations.cpp"
