#include "SearchText.h"

#include "CallSessions.h"
#include "ChatMessage.h"

bool searchable(const ChatMessage& message) {
    return message.visible() && !message.recalled() &&
           !(message.author.role == u"system" && spokenSession(message));
}

QString foundText(const ChatMessage& message) {
    const auto& spoken = message.content.fragment;
    return spoken ? spoken->delta : message.preview();
}

QString searchText(const ChatMessage& message) {
    QStringList texts(foundText(message));
    for (const auto& part : message.content.attachments())
        if (part.filename)
            texts.append(*part.filename);
    return texts.join(' ');
}
