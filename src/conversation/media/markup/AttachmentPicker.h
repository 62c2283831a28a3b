#pragma once

#include "ScreenshotEditorModel.h"

#include <QUrl>

struct FileChoice;

/// Base class for adding files and screenshots to a draft. Screenshots can be marked up first. Derived
/// classes receive the results.
class AttachmentPicker : public QObject {
    Q_OBJECT
    QML_ANONYMOUS

public:
    /// A dialog of the desktop is open. Only one can be open at a time.
    DERIVED(bool, choosing)
    /// A screenshot is being taken. Windows that cover the screen should be hidden meanwhile.
    DERIVED(bool, capturing)
    /// The editor for the current picture, or null.
    DERIVED(ScreenshotEditorModel*, editor)

    Q_INVOKABLE void chooseFiles();
    Q_INVOKABLE void capture();
    Q_INVOKABLE void endEditing();

Q_SIGNALS:
    /// The person has chosen files, and can continue writing.
    void chosen();
    /// Emitted to show `editor`.
    void markupBegun();

protected:
    /// Receives the results of a request. It is created when the request begins, because its results may
    /// arrive when the person has already left the chat.
    struct Receiver {
        std::function<void(const QList<QUrl>& files)> add;
        ScreenshotEditorModel::Save attach;
        std::function<void(const QString& reason)> fail;
    };
    virtual Receiver receiver() = 0;

    void choose(const FileChoice& choice);
    void open(ScreenshotEditorModel* next);
    void stopChoosing() { scope.cancelAll(); }

private:
    Task<> fetchFiles(FileChoice choice, Receiver taker);
    Task<> fetchCapture(Receiver taker);

    TaskScope scope;
};
