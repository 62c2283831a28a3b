#include "AttachmentPicker.h"

#include "Failure.h"
#include "FileChooser.h"
#include "ScreenCapture.h"

#include <QScopeGuard>

void AttachmentPicker::chooseFiles() {
    choose({.kind = FileChoice::Kind::files, .title = tr("Add Files"), .button = tr("Add")});
}

void AttachmentPicker::choose(const FileChoice& choice) {
    if (!choosing)
        scope.start(fetchFiles(choice, receiver()));
}

Task<> AttachmentPicker::fetchFiles(FileChoice choice, Receiver taker) {
    choosing = true;
    const auto done = qScopeGuard([this] { choosing = false; });
    try {
        const auto files = co_await ::chooseFiles(std::move(choice));
        if (files.isEmpty())
            co_return;
        taker.add(files);
        Q_EMIT chosen();
    } catch (const std::exception& failure) {
        taker.fail(describe(failure));
    }
}

void AttachmentPicker::capture() {
    // Another picture would delete the editor that is open.
    if (!choosing && !editor)
        scope.start(fetchCapture(receiver()));
}

Task<> AttachmentPicker::fetchCapture(Receiver taker) {
    choosing = true;
    capturing = true;
    const auto done = qScopeGuard([this] {
        choosing = false;
        capturing = false;
    });
    try {
        const auto picture = co_await ::captureScreen();
        if (!picture.isNull())
            open(new ScreenshotEditorModel(ChatScreenshot{.image = picture}, false, taker.attach));
    } catch (const std::exception& failure) {
        taker.fail(describe(failure));
    }
}

void AttachmentPicker::open(ScreenshotEditorModel* next) {
    // Delete it later, because it may just be emitting `finished`.
    if (editor)
        editor->deleteLater();
    if (next)
        next->setParent(this);
    editor = next;
    if (next)
        Q_EMIT markupBegun();
}

void AttachmentPicker::endEditing() {
    open(nullptr);
}

#include "moc_AttachmentPicker.cpp"
