#pragma once

#include "AttachmentPicker.h"
#include "Conversation.h"
#include "RowModel.h"

struct Attachment;

/// The files of a chat's draft as the composer shows them, and the functions to add and edit them.
class DraftAttachments : public AttachmentPicker {
    Q_OBJECT
    QML_ELEMENT

public:
    struct File {
        QUuid file;
        QString name;
        QString path;
        bool image;
        /// The file has a preview picture.
        bool visual;
        bool editable;
        bool operator==(const File&) const = default;
        BOOST_DESCRIBE_CLASS(File, (), (file, name, path, image, visual, editable), (), ())
    };
    using Files = RowModel<File, &File::file>;

    OBSERVED(Conversation*, conversation)
    ROWS(Files, files)
    /// The paths of `files`, in the same order.
    DERIVED(QStringList, paths)
    /// Files are being added to the draft.
    DERIVED(bool, importing)

    DraftAttachments();

    Q_INVOKABLE void add(const QList<QUrl>& files);
    Q_INVOKABLE void choosePhotos();
    Q_INVOKABLE void stopImporting();
    Q_INVOKABLE void remove(const QUuid& file);
    Q_INVOKABLE void edit(const QUuid& photo);

private:
    Receiver receiver() override;
    void update();

    ObservedValue<std::vector<Attachment>> attachments;
    /// The photo of the draft that is open in the editor.
    QUuid edited;
};
