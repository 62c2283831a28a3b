#pragma once

#include "ScreenshotEditorModel.h"

#include <QUrl>

struct FileChoice;

/// Fetches what a person adds to a message that is being written: files, and captures of the screen, which
/// are marked up first. Whoever derives from it takes them.
class AttachmentPicker : public QObject {
    Q_OBJECT
    QML_ANONYMOUS

public:
    /// The person is choosing in a dialog of the desktop, which is one at a time.
    DERIVED(bool, choosing)
    /// The same of the screen alone: what covers it would be on the picture.
    DERIVED(bool, capturing)
    /// A picture that is marked up; null for none.
    DERIVED(ScreenshotEditorModel*, editor)

    Q_INVOKABLE void chooseFiles();
    Q_INVOKABLE void capture();
    Q_INVOKABLE void endEditing();

Q_SIGNALS:
    /// The person has chosen files, and can go on writing.
    void chosen();
    /// `editor` is to be shown.
    void markupBegun();

protected:
    /// Where all goes that is asked for now, however late it comes.
    struct Taker {
        std::function<void(const QList<QUrl>& files)> add;
        ScreenshotEditorModel::Save attach;
        std::function<void(const QString& reason)> fail;
    };
    virtual Taker taker() = 0;

    void choose(const FileChoice& choice);
    void open(ScreenshotEditorModel* next);
    void stopChoosing() { scope.cancelAll(); }

private:
    Task<> fetchFiles(FileChoice choice, Taker taker);
    Task<> fetchCapture(Taker taker);

    TaskScope scope;
};
