#pragma once

#include "Conversation.h"
#include "RowModel.h"
#include "ScreenshotEditorModel.h"

struct Attachment;
struct FileChoice;

/// The files of a chat's draft as its composer shows them, and the person's ways to add and change them.
class DraftAttachments : public QObject {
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
    /// The person is choosing in a dialog of the desktop.
    DERIVED(bool, choosing)
    /// A picture that is marked up: a capture of the screen, or a photo of the draft; null for none.
    DERIVED(ScreenshotEditorModel*, editor)

    DraftAttachments();

    Q_INVOKABLE void add(const QList<QUrl>& files);
    Q_INVOKABLE void choosePhotos();
    Q_INVOKABLE void chooseFiles();
    Q_INVOKABLE void capture();
    Q_INVOKABLE void stopImporting();
    Q_INVOKABLE void remove(const QUuid& file);
    Q_INVOKABLE void edit(const QUuid& photo);
    Q_INVOKABLE void endEditing();

Q_SIGNALS:
    /// The person has chosen, and can go on writing.
    void chosen();
    /// `editor` is to be shown.
    void markupBegun();

private:
    Task<> choose(FileChoice choice);
    Task<> captureScreen();
    void open(ScreenshotEditorModel* next);
    void update();

    ObservedValue<std::vector<Attachment>> attachments;
    QPropertyNotifier change;
    /// The photo of the draft that is marked up.
    QUuid edited;
    TaskScope scope;
};
