#include "AskReplyBarModel.h"

#include "Characters.h"
#include "ChatDraft.h"
#include "ProgramWindows.h"

#include <algorithm>

void AskReplyBarModel::update() {
    changes.observe(
        [this] { offered = conversation->session.get<AskReplies>().suggested(*conversation.value()); });
    QVariantList shown;
    for (const auto& reply : offered)
        shown.append(QVariantMap{{"title", reply.origin.name},
                                 {"text", firstCharacters(reply.text.simplified(), 48)}});
    const auto found = std::ranges::find(offered, chosen, &AskReply::id);
    const bool isThere = found != offered.end();
    index = isThere ? int(found - offered.begin()) : 0;
    name = offered.empty() ? QString() : offered[size_t(index)].origin.name;
    reply = offered.empty() ? QString() : offered[size_t(index)].id();
    text = offered.empty() ? QString() : offered[size_t(index)].text.simplified();
    replies = shown;
}

void AskReplyBarModel::choose(int index) {
    chosen = offered[size_t(index)].id();
    update();
}

void AskReplyBarModel::use(bool append) {
    if (inserting || (!append && offered.empty()))
        return;
    // Set immediately, so that a second click has no effect.
    inserting = true;
    scope.start(insert(append ? questioned : offered[size_t(index)], append));
}

Task<> AskReplyBarModel::insert(AskReply reply, bool append) {
    const auto chat = conversation->shared_from_this();
    const auto used = co_await chat->session.get<AskReplies>().use(reply, chat, append);
    inserting = false;
    if (used == AskReplies::Use::inserted) {
        ProgramWindows::shared().open("mainWindow");
    } else if (used == AskReplies::Use::needsConfirmation) {
        questioned = reply;
        chosen = reply.id();
        update();
        Q_EMIT confirmationWanted();
    } else {
        chat->draft.error = used == AskReplies::Use::voiceDraft
                                ? tr("Finish the voice draft in the original chat first.")
                                : tr("Couldn’t add that reply. Check the original chat.");
    }
}

void AskReplyBarModel::dismiss() {
    if (!offered.empty() && conversation->session.isCurrent())
        conversation->session.get<AskReplies>().links.forget(offered[size_t(index)].id());
}

#include "moc_AskReplyBarModel.cpp"
