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

void DraftShares::check(const Conversation& conversation, const Chat& chosen) const {
    const auto& inbox = session.get<ChatStore>().inbox;
    const auto now = inbox.row(chosen.conversationId);
    if (!session.token() || inbox.hidden.contains(chosen.conversationId) || !now || !now->visible() ||
        now->historyMembershipId != chosen.historyMembershipId ||
        conversation.chat.value().historyMembershipId != chosen.historyMembershipId ||
        conversation.membership.postingRestriction())
        throw unavailable();
    const auto& draft = conversation.draft.saved();
    if (draft.voicePreview() || draft.originalRecording())
        throw NetworkError::serverError(tr("Finish the voice draft in this chat first."));
}

Task<> DraftShares::add(SharePackage share, QString chat) {
    auto& store = session.get<ChatStore>();
    const auto chosen = store.inbox.row(chat);
    if (!session.token() || !chosen || !chosen->visible())
        throw unavailable();
    const auto conversation = store.conversation(*chosen);
    check(*conversation, *chosen);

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
        co_await conversation->membership.checkPosting();
    check(*conversation, *chosen);

    if (!share.text.isEmpty()) {
        auto editor = conversation->draft.editor();
        editor.updateText(editor.text.isEmpty() ? share.text : editor.text + '\n' + share.text);
        editor.selection = {editor.text.size(), 0};
        conversation->draft.setEditor(std::move(editor));
    }
    auto draft = conversation->draft.saved();
    draft.files.insert(draft.files.end(), files.begin(), files.end());
    conversation->draft.setSaved(std::move(draft));
    unused.dismiss();
    store.bringForward(*chosen);
}

#include "moc_DraftShares.cpp"
