#include "DraftAttachments.h"

#include "ChatDraft.h"
#include "EditablePhoto.h"
#include "FileChooser.h"
#include "NewAttachment.h"

#include <QStandardPaths>
#include <algorithm>

namespace {

/// If this throws, the editor stays open with the person's markings, and shows the error.
Task<> attach(std::shared_ptr<Conversation> conversation, QImage picture) {
    conversation->draft.stage(co_await NewAttachment::pasted(picture));
    conversation->draft.error = QString();
}

Task<> replace(std::shared_ptr<Conversation> conversation, QUuid photo, QImage picture) {
    conversation->draft.replacePhoto(photo, co_await NewAttachment::edited(picture));
}

} // namespace

DraftAttachments::DraftAttachments() {
    importing.setBinding([this] { return conversation.value() && conversation->draft.imports.running; });
    attachments.setBinding([this] {
        return conversation.value() ? conversation->draft.saved().files : std::vector<Attachment>();
    });
    attachments.onChange(this, &DraftAttachments::update);
}

void DraftAttachments::update() {
    std::vector<File> next;
    for (const auto& file : attachments.value())
        next.push_back({.file = file.id,
                        .name = file.name(),
                        .path = file.url.toLocalFile(),
                        .image = file.isImage(),
                        .visual = file.isImage() || file.isVideo(),
                        .editable = file.canEditPhoto()});
    QStringList changed;
    for (const auto& file : next)
        changed += file.path;
    files.set(std::move(next));
    paths = changed;
    // Leave the editor open, because the person may still want to see the markings.
    if (editor && editor->editing && files.indexOf(edited) < 0 && !editor->saving)
        editor->error = ChatDraft::tr("This draft is no longer available.");
}

void DraftAttachments::add(const QList<QUrl>& files) {
    conversation->draft.imports.add(files);
}

void DraftAttachments::choosePhotos() {
    choose({.kind = FileChoice::Kind::files,
            .title = tr("Photos and Videos"),
            .button = tr("Add"),
            .folder = QStandardPaths::writableLocation(QStandardPaths::PicturesLocation),
            .filters = {FileChoice::photosAndVideos()}});
}

DraftAttachments::Receiver DraftAttachments::receiver() {
    const auto asking = conversation->shared_from_this();
    return {.add = [asking](const QList<QUrl>& files) { asking->draft.imports.add(files); },
            .attach = [asking](QImage picture) { return attach(asking, std::move(picture)); },
            .fail = [asking](const QString& reason) { asking->draft.error = reason; }};
}

void DraftAttachments::edit(const QUuid& photo) {
    if (choosing || editor)
        return;
    const auto& held = attachments.value();
    const auto found = std::ranges::find(held, photo, &Attachment::id);
    if (found == held.end())
        return;
    edited = photo;
    open(new ScreenshotEditorModel(editablePhoto(*found), true,
                                   [asking = conversation->shared_from_this(), photo](QImage picture) {
                                       return replace(asking, photo, std::move(picture));
                                   }));
}

void DraftAttachments::stopImporting() {
    conversation->draft.imports.stop();
}

void DraftAttachments::remove(const QUuid& file) {
    conversation->draft.removeAttachment(file);
}

#include "moc_DraftAttachments.cpp"
