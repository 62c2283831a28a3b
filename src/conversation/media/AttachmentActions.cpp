#include "AttachmentActions.h"

#include "ChatDownloads.h"
#include "ChatTransfer.h"
#include "Clipboard.h"
#include "Desktop.h"
#include "FailureReporter.h"
#include "FileChooser.h"
#include "FolderCopy.h"
#include "MediaCache.h"
#include "RecentChats.h"
#include "UserInput.h"

#include <QFile>
#include <QScopeGuard>
#include <QStandardPaths>

namespace {

DownloadKind kindOf(const MessagePart& part) {
    if (part.type == u"voice")
        return DownloadKind::audio;
    if (part.type == u"video")
        return DownloadKind::videos;
    return part.type == u"image" || part.type == u"image_content" ? DownloadKind::photos
                                                                  : DownloadKind::files;
}

/// Incremented with each request to copy, so that a slow download doesn't replace what was copied later.
int lastCopy = 0;

} // namespace

bool AttachmentActions::isBusy(const MessagePart& part) const {
    return conversation.get<ChatDownloads>().active(part.mediaKey()) != nullptr;
}

void AttachmentActions::open(const MessagePart& part, std::function<void(const QString&)> show) {
    if (!isBusy(part))
        start({.part = part, .work = [this, part, show](ChatTransfer& transfer) -> Task<> {
                   show(co_await conversation.get<MediaCache>().exportFile(part, &transfer));
               }});
}

void AttachmentActions::preview(const MessagePart& part) {
    open(part, [this, userAction = UserAction()](const QString& file) {
        if (userAction.isLatest())
            previewed = file;
    });
}

void AttachmentActions::copy(const MessagePart& part) {
    if (isBusy(part))
        return;
    const int copy = ++lastCopy;
    const int before = Clipboard::revision();
    start({.part = part, .work = [this, part, copy, before](ChatTransfer& transfer) -> Task<> {
               const auto file = co_await conversation.get<MediaCache>().exportFile(part, &transfer);
               if (copy == lastCopy && Clipboard::revision() == before)
                   scope.start(Clipboard::copyFile(file));
           }});
}

void AttachmentActions::reveal(const MessagePart& part) {
    const auto saved = conversation.get<MediaCache>().savedFile(part);
    if (!saved.isEmpty()) {
        start({.part = part, .work = [saved](ChatTransfer&) -> Task<> { co_await showInFolder({saved}); }});
        return;
    }
    start({.part = part,
           .work = [this, part, userAction = UserAction()](ChatTransfer& transfer) -> Task<> {
               auto& files = conversation.get<MediaCache>();
               const auto file = co_await files.exportFile(part, &transfer);
               const auto copy = co_await copyToFolder(file, downloadFolder(), saveName(part));
               if (transfer.cancelled || !RecentChats::of(conversation.session)) {
                   QFile::remove(copy);
                   co_return;
               }
               files.recordSave(part, copy);
               if (userAction.isLatest())
                   co_await showInFolder({copy});
           },
           // If the file was saved but couldn't be shown, this doesn't save it again.
           .again = [this, part] { reveal(part); }});
}

void AttachmentActions::save(const MessagePart& part) {
    if (conversation.get<MediaCache>().source(part) && !isBusy(part) && !asking.contains(part.mediaKey()))
        scope.start(saveAs(part));
}

Task<QList<QUrl>> AttachmentActions::choosePlace(MessagePart part) {
    const auto key = part.mediaKey();
    asking.insert(key);
    const auto answered = qScopeGuard([this, key] { asking.remove(key); });
    co_return co_await chooseFiles(
        {.kind = FileChoice::Kind::save,
         .title = tr("Save As"),
         .proposedName = saveName(part),
         .folder = QStandardPaths::writableLocation(QStandardPaths::DownloadLocation)});
}

Task<> AttachmentActions::saveAs(MessagePart part) {
    QList<QUrl> chosen;
    try {
        chosen = co_await choosePlace(part);
    } catch (const std::exception& error) {
        reportFailure(
            error,
            {.part = part, .again = [this, part] { save(part); }, .title = tr("Couldn’t save attachment")});
    }
    if (chosen.isEmpty())
        co_return;
    const auto place = chosen.front().toLocalFile();
    co_await run({.part = part,
                  .kind = kindOf(part),
                  .work = [this, part, place](ChatTransfer& transfer) -> Task<> {
                      auto& files = conversation.get<MediaCache>();
                      const auto file = co_await files.wholeFile(part, &transfer);
                      if (!RecentChats::of(conversation.session))
                          throw Interrupted();
                      co_await saveCopy(file, place);
                      files.recordSave(part, place);
                  },
                  .again = [this, part] { save(part); },
                  .title = tr("Couldn’t save attachment")});
}

void AttachmentActions::start(Action action) {
    scope.start(run(std::move(action)));
}

Task<> AttachmentActions::run(Action action) {
    try {
        co_await conversation.get<ChatDownloads>().run(action.part.mediaKey(), action.kind, action.work);
    } catch (const Interrupted&) {
        // The person has cancelled it and needs no message.
    } catch (const std::exception& error) {
        reportFailure(error, action);
    }
}

void AttachmentActions::reportFailure(const std::exception& error, const Action& action) {
    if (!RecentChats::of(conversation.session))
        return;
    const auto chat = conversation.shared_from_this();
    conversation.session.get<FailureReporter>().report(
        {.title = action.title.isEmpty() ? tr("Couldn’t open attachment") : action.title,
         .about = saveName(action.part),
         .reason = describe(error),
         .again = [this, chat, action] { action.again ? action.again() : start(action); }});
}

#include "moc_AttachmentActions.cpp"
