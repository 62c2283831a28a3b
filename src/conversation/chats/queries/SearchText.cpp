#include "SearchText.h"

#include "CallSessions.h"
#include "ChatMessage.h"

bool searchable(const ChatMessage& message) {
    return message.visible() && !message.recalled() &&
           !(message.author.role == u"system" && spokenSession(message));
}

QString searchText(const ChatMessage& message) {
    QStringList texts(message.preview());
    for (const auto& part : message.content.attachments())
        if (part.filename)
            texts.append(*part.filename);
    return texts.join(' ');
}
