#include "AttachmentActions.h"

#include "ChatDownloads.h"
#include "ChatTransfer.h"
#include "Clipboard.h"
#include "Desktop.h"
#include "FileChooser.h"
#include "FolderCopy.h"
#include "MediaCache.h"
#include "MessagePart.h"
#include "RecentChats.h"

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

/// The last file that was to be copied: one that comes later than others must not replace them.
int lastCopy = 0;

} // namespace

bool AttachmentActions::isBusy(const MessagePart& part) const {
    return room.get<ChatDownloads>().active(part.mediaKey()) != nullptr;
}

void AttachmentActions::open(const MessagePart& part, std::function<void(const QString&)> show) {
    if (!isBusy(part))
        start({.key = part.mediaKey(), .work = [this, part, show](ChatTransfer& transfer) -> Task<> {
                   show(co_await room.get<MediaCache>().exportFile(part, &transfer));
               }});
}

void AttachmentActions::preview(const MessagePart& part) {
    open(part, [this](const QString& file) { previewed = file; });
}

void AttachmentActions::copy(const MessagePart& part) {
    if (isBusy(part))
        return;
    const int copy = ++lastCopy;
    const int before = Clipboard::revision();
    start({.key = part.mediaKey(), .work = [this, part, copy, before](ChatTransfer& transfer) -> Task<> {
               const auto file = co_await room.get<MediaCache>().exportFile(part, &transfer);
               if (copy == lastCopy && Clipboard::revision() == before)
                   Clipboard::copyFiles({QUrl::fromLocalFile(file)});
           }});
}

void AttachmentActions::reveal(const MessagePart& part) {
    const auto saved = room.get<MediaCache>().savedFile(part);
    if (!saved.isEmpty()) {
        start({.key = part.mediaKey(),
               .work = [saved](ChatTransfer&) -> Task<> { co_await showInFolder({saved}); }});
        return;
    }
    start({.key = part.mediaKey(),
           .work = [this, part](ChatTransfer& transfer) -> Task<> {
               auto& files = room.get<MediaCache>();
               const auto file = co_await files.exportFile(part, &transfer);
               const auto copy = co_await copyToFolder(file, downloadFolder(), saveName(part));
               if (transfer.cancelled || !RecentChats::of(room.session)) {
                   QFile::remove(copy);
                   co_return;
               }
               files.recordSave(part, copy);
               co_await showInFolder({copy});
           },
           // When it was only not shown, it is not saved once more.
           .again = [this, part] { reveal(part); }});
}

void AttachmentActions::save(const MessagePart& part) {
    if (room.get<MediaCache>().source(part) && !isBusy(part) && !asking.contains(part.mediaKey()))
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
        failedAction = tr("Couldn’t save attachment");
        failure = describe(error);
        again = [this, part] { save(part); };
    }
    if (chosen.isEmpty())
        co_return;
    const auto place = chosen.front().toLocalFile();
    co_await run({.key = part.mediaKey(),
                  .kind = kindOf(part),
                  .work = [this, part, place](ChatTransfer& transfer) -> Task<> {
                      auto& files = room.get<MediaCache>();
                      const auto file = co_await files.wholeFile(part, &transfer);
                      if (!RecentChats::of(room.session))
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
        co_await room.get<ChatDownloads>().run(action.key, action.kind, action.work);
    } catch (const Interrupted&) {
        // By the person, who sees it.
    } catch (const std::exception& error) {
        if (!RecentChats::of(room.session))
            co_return;
        failedAction = action.title.isEmpty() ? tr("Couldn’t open attachment") : action.title;
        failure = describe(error);
        again = action.again ? action.again : [this, action] { start(action); };
    }
}

void AttachmentActions::retry() {
    const auto work = std::exchange(again, nullptr);
    dismiss();
    if (work)
        work();
}

void AttachmentActions::dismiss() {
    again = nullptr;
    failure = QString();
    failedAction = QString();
}

#include "moc_AttachmentActions.cpp"
