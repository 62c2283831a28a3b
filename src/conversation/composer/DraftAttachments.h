#pragma once

#include "AttachmentPicker.h"
#include "Conversation.h"
#include "RowModel.h"

struct Attachment;

/// The files of a chat's draft as its composer shows them, and the person's ways to add and change them.
class DraftAttachments : public AttachmentPicker {
    Q_OBJECT
    QML_ELEMENT

public:
    struct File {
        QUuid file;
        QString name;
        QString path;
        bool image;
        /// It has a picture of its own to be shown.
        bool visual;
        bool editable;
        bool operator==(const File&) const = default;
        BOOST_DESCRIBE_CLASS(File, (), (file, name, path, image, visual, editable), (), ())
    };
    using Files = RowModel<File, &File::file>;

    OBSERVED(Conversation*, room)
    ROWS(Files, files)
    /// In the same order.
    DERIVED(QStringList, paths)
    /// Files are still being brought into the draft.
    DERIVED(bool, importing)

    DraftAttachments();

    Q_INVOKABLE void add(const QList<QUrl>& files);
    Q_INVOKABLE void choosePhotos();
    Q_INVOKABLE void stopImporting();
    Q_INVOKABLE void remove(const QUuid& file);
    Q_INVOKABLE void edit(const QUuid& photo);

private:
    Taker taker() override;
    void update();

    ObservedValue<std::vector<Attachment>> attachments;
    QPropertyNotifier change;
    /// The photo of the draft that is marked up.
    QUuid edited;
};
