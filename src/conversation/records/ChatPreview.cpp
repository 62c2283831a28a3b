#include "Chat.h"
#include "FaceCodes.h"
#include "MarkdownDocument.h"
#include "ShownName.h"
#include "Translated.h"

#include <map>

// The last message of a chat, in one line.

namespace {

/// The service sends an id for these previews, so that they can be translated.
const std::map<QString, const char*> named{
    {"chats_preview_photo", QT_TRANSLATE_NOOP("Vyn", "Photo")},
    {"chats_preview_video", QT_TRANSLATE_NOOP("Vyn", "Video")},
    {"chats_preview_file", QT_TRANSLATE_NOOP("Vyn", "File")},
    {"chats_preview_voice", QT_TRANSLATE_NOOP("Vyn", "Voice message")},
    {"chats_preview_audio", QT_TRANSLATE_NOOP("Vyn", "Audio")},
    {"chats_preview_location", QT_TRANSLATE_NOOP("Vyn", "Location")},
    {"chats_preview_group_invitation", QT_TRANSLATE_NOOP("Vyn", "Group invitation")},
    {"chats_preview_group_invitation_sent", QT_TRANSLATE_NOOP("Vyn", "Group invitation sent")},
    {"chats_preview_chat_history", QT_TRANSLATE_NOOP("Vyn", "Chat history")},
    {"chats_preview_recalled", QT_TRANSLATE_NOOP("Vyn", "Recalled a message")},
    {"chat_you_recalled_message", QT_TRANSLATE_NOOP("Vyn", "You recalled a message")},
};

QString textOf(const Chat& chat) {
    const auto text = chat.lastMessagePreview.value_or(QString());
    if (!chat.lastMessagePreviewId)
        return MarkdownDocument::preview(text);
    const auto known = named.find(*chat.lastMessagePreviewId);
    return known == named.end() ? FaceCodes::shown(text) : translated(known->second);
}

} // namespace

QString Chat::preview(const QString& reader) const {
    auto text = textOf(*this);
    if (text.isEmpty())
        text = translated("No messages");
    const auto sender = shownName(lastMessageSenderDisplayName.value_or(QString()));
    const bool namesSender = type == u"group" && lastMessageSenderId != reader && !sender.isEmpty();
    if (!namesSender || lastMessagePreviewId == u"tickle")
        return text;
    return nameAndText(sender, QStringLiteral(" · "), text);
}
