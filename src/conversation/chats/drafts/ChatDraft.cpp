#include "ChatDraft.h"

#include "HistorySync.h"
#include "KeyValueStore.h"
#include "Membership.h"
#include "NetworkError.h"
#include "Outbox.h"

#include <algorithm>

ChatDraft::ChatDraft(Conversation& conversation)
    : ChatPart(conversation) {
    restored = KeyValueStore::standard().value<Draft>(key(conversation.accountID(), conversation.id()));
    if (restored) {
        restored->chatTitle.reset();
        auto draft = *restored;
        draft.requestID = Draft::newRequestID();
        savedDraft = std::move(draft);
        // The draft was already queued, just before the program ended.
        if (conversation.outbox.find(restored->requestID)) {
            setSaved({});
            restored.reset();
        }
    }
    setEditor(ChatMentionDraft::restoring(saved().text, saved().tokens));

    connect(&conversation.history, &ChatHistory::merging, this, [this](const History& merged) {
        // Keep the quoted message, even if it is no longer part of the loaded history.
        const auto& held = this->conversation.history.loaded();
        const auto* const parent = saved().parentId ? held.message(*saved().parentId) : nullptr;
        if (parent && parent->sequenceId > merged.cleared && merged.cursor && !merged.messages.empty() &&
            parent->sequenceId < merged.messages.front()->sequenceId &&
            !held.changedMembership(merged.membership))
            this->conversation.history.keepQuoted(*parent);
    });
    connect(&conversation.history, &ChatHistory::withdrawn, this, [this](const QString& id) {
        if (saved().parentId == id)
            chooseQuote(nullptr);
    });
    connect(&conversation.history, &ChatHistory::changed, this, &ChatDraft::dropSent);
    connect(&conversation.historySync, &HistorySync::pageMerged, this,
            [this](const HistoryPage&, bool older) {
                // The loaded history shows whether the restored draft was sent. From now on, sending it
                // creates a new message: save its new id.
                if (!older && std::exchange(restored, std::nullopt))
                    setSaved(saved());
            });
    connect(&conversation.historySync, &HistorySync::cleared, this, [this] {
        if (saved().parentId && !quote())
            chooseQuote(nullptr);
    });
}

QString ChatDraft::key(const QString& account, const QString& chat) {
    return "draft." + account + '.' + chat;
}

void ChatDraft::setSaved(Draft draft) {
    savedDraft = std::move(draft);
    store();
}

void ChatDraft::store() const {
    const auto place = key(conversation.accountID(), conversation.id());
    auto draft = saved();
    draft.chatTitle = conversation.chat.value().title;
    if (recorded)
        draft.files.push_back(*recorded);
    if (draft.empty())
        KeyValueStore::standard().remove(place);
    else
        KeyValueStore::standard().setValue(place, draft);
}

bool ChatDraft::isAsRestored() const {
    if (!restored)
        return false;
    auto draft = saved();
    draft.requestID = restored->requestID;
    // The preview is loaded from the link, not written by the user.
    draft.linkPreview = restored->linkPreview;
    return draft == restored;
}

/// Removes the parts of the restored draft that the history shows as sent.
void ChatDraft::dropSent() {
    if (!isAsRestored())
        return;
    const auto sends = Outgoing::split(*restored);
    const auto unsent = std::ranges::find_if_not(
        sends, [this](const Outgoing& send) { return conversation.outbox.isShown(send); });
    if (unsent == sends.begin())
        return;
    Draft rest;
    for (auto send = unsent; send != sends.end(); ++send)
        std::ranges::copy(send->draft.files, std::back_inserter(rest.files));
    std::for_each(sends.begin(), unsent, [](const Outgoing& sent) { sent.cleanUp(); });
    setSaved(rest);
    setEditor({});
    restored = rest;
    if (unsent != sends.end())
        restored->requestID = unsent->id();
}

void ChatDraft::setEditor(ChatMentionDraft editor) {
    mentionDraft = std::move(editor);
    const auto& typed = this->editor();
    if (typed.text == saved().text && typed.tokens == saved().tokens)
        return;
    auto draft = saved();
    if (draft.linkPreview) {
        const auto link = MessageLink::first(typed.text);
        if (!link || link->address != draft.linkPreview->url)
            draft.linkPreview.reset();
    }
    draft.text = typed.text;
    draft.tokens = typed.tokens;
    setSaved(std::move(draft));
    error = QString();
}

std::optional<SharedMessage> ChatDraft::quote() const {
    return saved().parentId ? conversation.history.original(*saved().parentId) : std::nullopt;
}

void ChatDraft::chooseQuote(const ChatMessage* message) {
    if (message && message->conversationId != conversation.id())
        return;
    auto draft = saved();
    draft.parentId = message ? std::optional(message->messageId) : std::nullopt;
    setSaved(std::move(draft));
    // Keep the quoted message, even if it is no longer part of the loaded history.
    if (message)
        conversation.history.keepQuoted(*message);
}

bool ChatDraft::isOpen() const {
    return conversation.session.token() && !conversation.membership.postingRestriction();
}

void ChatDraft::stage(const Attachment& file) {
    if (!isOpen()) {
        file.discardOwnedFile();
        return;
    }
    auto draft = saved();
    draft.files.push_back(file);
    setSaved(std::move(draft));
}

void ChatDraft::replacePhoto(const QUuid& old, const Attachment& photo) {
    auto draft = saved();
    const auto place = std::ranges::find(draft.files, old, &Attachment::id);
    if (!isOpen() || place == draft.files.end()) {
        photo.discardOwnedFile();
        throw NetworkError::serverError(tr("This draft is no longer available."));
    }
    const auto replaced = std::exchange(*place, photo);
    setSaved(std::move(draft));
    replaced.discardOwnedFile();
    error = QString();
}

void ChatDraft::removeAttachment(const QUuid& id) {
    auto draft = saved();
    const auto removed = std::ranges::find(draft.files, id, &Attachment::id);
    if (removed == draft.files.end())
        return;
    const auto file = *removed;
    draft.files.erase(removed);
    if (draft.voiceAlternative) {
        const auto* const transcript =
            std::get_if<VoiceAlternative::Transcript>(&draft.voiceAlternative->form);
        if (transcript && transcript->recording == id)
            draft.voiceAlternative.reset();
    }
    setSaved(std::move(draft));
    file.discardOwnedFile();
    error = QString();
}

void ChatDraft::beginRecording(const Attachment& recording) {
    recorded = recording;
    recorded->recordedSeconds = 0;
    store();
}

void ChatDraft::endRecording(const Attachment& recording, std::optional<double> seconds) {
    recorded.reset();
    auto draft = saved();
    std::erase_if(draft.files, [&](const Attachment& file) { return file.id == recording.id; });
    if (seconds) {
        draft.files.push_back(recording);
        draft.files.back().recordedSeconds = seconds;
    }
    setSaved(std::move(draft));
}

bool ChatDraft::enqueue() {
    if (imports.running || !saved().canSend())
        return false;
    const auto refuse = [this](const QString& reason) {
        error = reason;
        return false;
    };
    if (!conversation.session.token())
        return refuse(NetworkError(NetworkError::Kind::unauthorized).description());
    if (const auto restriction = conversation.membership.postingRestriction())
        return refuse(*restriction);
    if (conversation.chat.value().type == u"group" && ChatMentionDraft::containsAllMention(editor().text) &&
        !conversation.membership.canMentionAll())
        return refuse(tr("You can’t mention everyone in this group."));

    auto draft = saved();
    if (isAsRestored())
        draft.requestID = restored->requestID;
    conversation.outbox.add(Outgoing::split(std::move(draft)));
    // The queued message has taken the old id. If the same text is sent again, it is a new message.
    restored.reset();
    setSaved({});
    setEditor({});
    error = QString();
    return true;
}

bool ChatDraft::canEditFailed() const {
    return saved().empty() && !imports.running;
}

void ChatDraft::editFailed(const QString& send) {
    const auto* const failed = conversation.outbox.find(send);
    if (!canEditFailed() || !failed || !failed->canMoveToComposer())
        return;
    auto draft = failed->draft;
    draft.requestID = Draft::newRequestID();
    setSaved(draft);
    setEditor(ChatMentionDraft::restoring(draft.text, draft.tokens));
    conversation.outbox.take(send);
    error = QString();
}

#include "moc_ChatDraft.cpp"
