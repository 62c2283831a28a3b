#include "DraftFileImports.h"

#include "ChatDraft.h"
#include "Clipboard.h"
#include "Membership.h"
#include "NetworkError.h"
#include "NewAttachment.h"
#include "SharedPromise.h"

#include <QCoreApplication>
#include <QScopeGuard>
#include <algorithm>

namespace {

Task<Attachment> pasted(SharedTask<QImage> picture) {
    const auto found = co_await picture.value();
    if (found.isNull())
        throw NetworkError::serverError(
            QCoreApplication::translate("Attachment", "This image could not be pasted."));
    co_return co_await NewAttachment::pasted(found);
}

Task<Attachment> copied(QUrl file) {
    auto copy = co_await NewAttachment::copy(file);
    copy.sourceURL = file;
    co_return copy;
}

} // namespace

DraftFileImports::DraftFileImports(ChatDraft& draft, TaskScope& scope)
    : draft(draft)
    , scope(scope) {}

std::weak_ptr<const Conversation> DraftFileImports::weak_from_this() const {
    return draft.weak_from_this();
}

bool DraftFileImports::isKnown(const QUrl& file) const {
    const auto& files = draft.saved().files;
    return std::ranges::any_of(pending,
                               [&](const Source& source) {
                                   const auto* const waiting = std::get_if<QUrl>(&source);
                                   return waiting && *waiting == file;
                               }) ||
           std::ranges::any_of(
               files, [&](const Attachment& held) { return held.sourceURL == file || held.url == file; });
}

void DraftFileImports::add(const QList<QUrl>& files) {
    for (const auto& file : files)
        if (file.isLocalFile() && !isKnown(file))
            start(file);
}

void DraftFileImports::addUnseen(const QList<QUrl>& files) {
    if (draft.conversation.chat.value().type == u"group")
        start(PostingCheck());
    add(files);
}

void DraftFileImports::add(Load load) {
    start(std::move(load));
}

void DraftFileImports::paste() {
    // Read the clipboard now: it may have changed by the time this is processed.
    start([picture = SharedTask(Clipboard::picture())] { return pasted(picture); });
}

void DraftFileImports::start(Source source) {
    if (!draft.isOpen())
        return;
    pending.push_back(std::move(source));
    if (running)
        return;
    running = true;
    draft.error = QString();
    task = scope.start(run());
}

void DraftFileImports::stop() {
    task.reset();
    pending.clear();
    running = false;
}

Task<> DraftFileImports::run() {
    while (!pending.empty() && draft.isOpen()) {
        const auto source = pending.front();
        QString failure;
        try {
            co_await import(source);
        } catch (const Interrupted&) {
            failure = QCoreApplication::translate("DraftFileImports", "File import interrupted.");
        } catch (const std::exception& error) {
            failure = describe(error);
        }
        // `stop` has already cleared the list.
        checkCancelled();
        if (!failure.isEmpty()) {
            if (!draft.isOpen())
                break;
            draft.error = failure;
            if (std::holds_alternative<PostingCheck>(source))
                break;
        }
        pending.erase(pending.begin());
    }
    pending.clear();
    running = false;
}

Task<> DraftFileImports::import(Source source) {
    if (std::holds_alternative<PostingCheck>(source))
        co_return co_await draft.conversation.membership.checkPosting();
    const auto* const load = std::get_if<Load>(&source);
    const auto file = co_await (load ? (*load)() : copied(std::get<QUrl>(source)));
    auto unwanted = qScopeGuard([&] { file.discardOwnedFile(); });
    // The import may have been stopped after the file was complete.
    checkCancelled();
    unwanted.dismiss();
    draft.stage(file);
}
