#include "DraftFileImports.h"

#include "ChatDraft.h"
#include "Membership.h"
#include "Worker.h"

#include <algorithm>

DraftFileImports::DraftFileImports(ChatDraft& draft, TaskScope& scope)
    : draft(draft)
    , scope(scope) {}

std::weak_ptr<const Conversation> DraftFileImports::weak_from_this() const {
    return draft.weak_from_this();
}

bool DraftFileImports::isAllowed() const {
    return draft.room.session.token() && !draft.room.membership.postingRestriction();
}

bool DraftFileImports::isKnown(const QUrl& file) const {
    const auto& files = draft.saved().files;
    return std::ranges::find(pending, Source(file)) != pending.end() ||
           std::ranges::any_of(
               files, [&](const Attachment& held) { return held.sourceURL == file || held.url == file; });
}

void DraftFileImports::add(const QList<QUrl>& files) {
    for (const auto& file : files)
        if (file.isLocalFile() && !isKnown(file))
            add(Source(file));
}

void DraftFileImports::add(const QImage& picture) {
    add(Source(picture));
}

void DraftFileImports::add(Source source) {
    if (!isAllowed())
        return;
    pending.push_back(std::move(source));
    if (running)
        return;
    running = true;
    draft.error = QString();
    scope.start(run());
}

Task<> DraftFileImports::run() {
    while (!pending.empty() && isAllowed()) {
        try {
            co_await import(pending.front());
        } catch (const std::exception& error) {
            draft.error = describe(error);
        }
        pending.erase(pending.begin());
    }
    pending.clear();
    running = false;
}

Task<> DraftFileImports::import(Source source) {
    const auto attachment = co_await inBackground([source] {
        if (const auto* const picture = std::get_if<QImage>(&source))
            return Attachment::pasted(*picture);
        const auto& file = std::get<QUrl>(source);
        auto copy = Attachment::copy(file);
        copy.sourceURL = file;
        return copy;
    });
    if (!isAllowed()) {
        attachment.discardOwnedFile();
        co_return;
    }
    auto changed = draft.saved();
    changed.files.push_back(attachment);
    draft.setSaved(std::move(changed));
}
