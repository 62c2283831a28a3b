#include "Translations.h"

#include "ChatHistory.h"
#include "MessageTranslations.h"

void Translations::translate(Conversation* room, const QString& message) const {
    if (const auto known = room->history.original(message))
        room->get<MessageTranslations>().translate(*known);
}

void Translations::hide(Conversation* room, const QString& message) const {
    if (const auto known = room->history.original(message))
        room->get<MessageTranslations>().hide(*known);
}

bool Translations::isOfLast(Conversation* room, const QString& message) const {
    const auto& rows = room->history.rows();
    return !rows.empty() && rows.back()->messageId == message;
}

#include "moc_Translations.cpp"
