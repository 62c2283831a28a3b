#include "FileDropArea.h"

#include "FileDrag.h"
#include "MisplacedClicks.h"

#include <QMimeData>
#include <QQuickWindow>

namespace {

QList<QUrl> filesIn(const QDropEvent& event) {
    auto files = event.mimeData()->urls();
    files.removeIf([](const QUrl& file) { return !file.isLocalFile(); });
    return files;
}

} // namespace

FileDropArea::FileDropArea() {
    setFlag(ItemAcceptsDrops);
}

/// Only accepts copies, because a move would delete the person's file.
bool FileDropArea::answer(QDropEvent& event) {
    const auto* const own = FileDrag::current();
    const bool isWanted = own ? place && own->isAccepted(place) : !filesIn(event).isEmpty();
    const bool takes =
        isEnabled() && !FileDrag::isCovered(this) && isWanted && event.possibleActions() & Qt::CopyAction;
    if (takes)
        event.setDropAction(Qt::CopyAction);
    event.setAccepted(takes);
    return takes;
}

void FileDropArea::dragEnterEvent(QDragEnterEvent* event) {
    targeted = answer(*event);
}

void FileDropArea::dragMoveEvent(QDragMoveEvent* event) {
    targeted = answer(*event);
}

void FileDropArea::dragLeaveEvent(QDragLeaveEvent*) {
    targeted = false;
}

void FileDropArea::dropEvent(QDropEvent* event) {
    targeted = false;
    if (!answer(*event) || hasJustMovedUnder(*this, mapToScene(event->position())))
        return;
    if (auto* const own = FileDrag::current())
        own->receive(place);
    else {
        // The person will continue here, and not in the program that the files come from.
        window()->requestActivate();
        Q_EMIT dropped(filesIn(*event));
    }
}

#include "moc_FileDropArea.cpp"
