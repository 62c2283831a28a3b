#include "Outgoing.h"

#include "Chat.h"
#include "ConversationRequests.h"
#include "MessageToSend.h"
#include "NetworkError.h"
#include "SharedPart.h"
#include "Translated.h"

#include <algorithm>

bool Outgoing::operator==(const Outgoing&) const = default;

QString Outgoing::preview() const {
    if (const auto text = draft.preview())
        return *text;
    return quotedPost ? translated("Post") : stickerId ? translated("Sticker") : translated("Message");
}

bool Outgoing::canMoveToComposer() const {
    return error && !retryable && !accepted && !askingVyn && !copy && !stickerId && !quotedPost;
}

void Outgoing::cleanUp() const {
    for (const auto& file : draft.files)
        file.discardOwnedFile();
    if (const auto recording = draft.originalRecording())
        recording->discardOwnedFile();
}

std::vector<Outgoing> Outgoing::split(Draft draft, Boxed<std::vector<SharedPart>> copy) {
    std::vector<Outgoing> sends;
    const auto isBlank = [&] { return draft.text.trimmed().isEmpty(); };
    const auto hasCopy = [&] { return copy && !copy->empty(); };
    while (!isBlank() || !draft.files.empty() || hasCopy()) {
        auto end = std::ranges::find_if_not(draft.files, &Attachment::isImage);
        if (end == draft.files.begin() && isBlank() && !hasCopy())
            ++end;
        Draft rest{.files = {end, draft.files.end()}, .requestID = draft.nextRequestID()};
        draft.files.erase(end, draft.files.end());
        sends.push_back({.draft = std::move(draft), .copy = copy});
        draft = std::move(rest);
        if (copy)
            copy = std::vector<SharedPart>();
    }
    return sends;
}

SendRequest Outgoing::request(const Chat& chat) const {
    MessageToSend message{.requestId = id()};
    if (quotedPost || stickerId) {
        message.quotedPost = quotedPost;
        message.stickerId = quotedPost ? std::nullopt : stickerId;
        return ConversationRequests::send(chat, message);
    }
    if (!std::ranges::all_of(draft.files, [](const Attachment& file) { return file.uploaded.has_value(); }))
        throw NetworkError(NetworkError::Kind::invalidResponse);

    if (askingVyn) {
        if (chat.type != u"direct" || chat.assistantId != askingVyn)
            throw NetworkError(NetworkError::Kind::unavailable);
        message.text = draft.text;
        for (const auto& file : draft.files)
            message.inlineParts.push_back(file.uploaded->part(file.isImage() ? "image" : "file"));
        return ConversationRequests::send(chat, message);
    }

    message.text = draft.text.trimmed();
    message.mentions = ChatMentionDraft::restoring(draft.text, draft.tokens).mentions();
    message.parentId = draft.parentId;
    message.linkPreview = draft.linkPreview;
    message.copy = copy;
    if (!draft.files.empty()) {
        const auto& first = draft.files.front();
        message.asFile = first.fileContentType.has_value();
        if (first.isImage())
            for (const auto& file : draft.files)
                message.inlineParts.push_back(file.uploaded->part());
        else
            message.file = first.uploaded;
    }
    return ConversationRequests::send(chat, message);
}
