#include "DraftShares.h"

#include "ChatDraft.h"
#include "ChatStore.h"
#include "Inbox.h"
#include "Membership.h"
#include "NetworkError.h"
#include "NewAttachment.h"

#include <QScopeGuard>

namespace {

NetworkError unavailable() {
    return NetworkError(NetworkError::Kind::unavailable);
}

} // namespace

void DraftShares::check(const Conversation& room, const Chat& chosen) const {
    const auto& inbox = session.get<ChatStore>().inbox;
    const auto now = inbox.row(chosen.conversationId);
    if (!session.token() || inbox.hidden.contains(chosen.conversationId) || !now || !now->visible() ||
        now->historyMembershipId != chosen.historyMembershipId ||
        room.chat.value().historyMembershipId != chosen.historyMembershipId ||
        room.membership.postingRestriction())
        throw unavailable();
    const auto& draft = room.draft.saved();
    if (draft.voicePreview() || draft.originalRecording())
        throw NetworkError::serverError(tr("Finish the voice draft in this chat first."));
}

Task<> DraftShares::add(SharePackage share, QString chat) {
    auto& store = session.get<ChatStore>();
    const auto chosen = store.inbox.row(chat);
    if (!session.token() || !chosen || !chosen->visible())
        throw unavailable();
    const auto room = store.conversation(*chosen);
    check(*room, *chosen);

    std::vector<Attachment> files;
    auto unused = qScopeGuard([&files] {
        for (const auto& file : files)
            file.discardOwnedFile();
    });
    for (const auto& path : share.files) {
        const auto source = QUrl::fromLocalFile(path);
        files.push_back(co_await NewAttachment::copy(source));
        files.back().sourceURL = source;
    }
    if (chosen->type == u"group")
        co_await room->membership.checkPosting();
    check(*room, *chosen);

    if (!share.text.isEmpty()) {
        auto editor = room->draft.editor();
        editor.updateText(editor.text.isEmpty() ? share.text : editor.text + '\n' + share.text);
        editor.selection = {editor.text.size(), 0};
        room->draft.setEditor(std::move(editor));
    }
    auto draft = room->draft.saved();
    draft.files.insert(draft.files.end(), files.begin(), files.end());
    room->draft.setSaved(std::move(draft));
    unused.dismiss();
    store.bringForward(*chosen);
}

#include "moc_DraftShares.cpp"
