#include "DraftFileImports.h"

#include "Conversation.h"
#include "Worker.h"

#include <algorithm>

bool DraftFileImports::isAllowed() const {
    return room.session.token() && !room.postingRestriction();
}

bool DraftFileImports::isKnown(const QUrl& file) const {
    const auto& files = room.saved().files;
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
    setRunning(true);
    room.sendError = QString();
    scope.start(run());
}

void DraftFileImports::setRunning(bool runs) {
    running = runs;
    if (didChange)
        didChange();
}

Task<> DraftFileImports::run() {
    while (!pending.empty() && isAllowed()) {
        try {
            co_await import(pending.front());
        } catch (const std::exception& error) {
            room.sendError = describe(error);
        }
        pending.erase(pending.begin());
    }
    pending.clear();
    setRunning(false);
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
    auto draft = room.saved();
    draft.files.push_back(attachment);
    room.setSaved(std::move(draft));
}
