#include "ArtifactWindow.h"

#include "ArtifactViewer.h"
#include "ChatStore.h"
#include "LostMemory.h"
#include "ViewerWindows.h"
#include "WindowMargin.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QQuickWindow>
#include <QScreen>
#include <QStandardPaths>

namespace {

/// Pages draw on a display whose socket lies in this folder. Without it the display would end the program.
bool hasPlaceForDisplay() {
    constexpr auto name = "XDG_RUNTIME_DIR";
    if (!qEnvironmentVariableIsSet(name))
        qputenv(name, QFile::encodeName(QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation)));
    return QFileInfo(qEnvironmentVariable(name)).isWritable();
}

} // namespace

void ArtifactWindow::end() {
    close();
    SessionPart::end();
}

void ArtifactWindow::open(const ArtifactLink& link, Conversation& room, const QQuickItem& beside) {
    if (!session.token() || room.accountID() != session.account.id || room.accessDenied ||
        !hasPlaceForDisplay())
        return;
    const bool isShown =
        window && viewer->room.get() == &room && viewer->link.id == link.id && !viewer->invalidated;
    if (!isShown && !(window && viewer->sending)) {
        close();
        // The page's program shares its pictures, and may have been taken over.
        bearLostMemory();
        viewer = makeForViews<ArtifactViewer>(link, room.shared_from_this(), scope);
        window =
            makeViewerWindow("ArtifactWindow.qml", beside, {{"viewer", QVariant::fromValue(viewer.get())}});
        if (!window) {
            viewer.reset();
            return;
        }
        connect(window, &QWindow::visibleChanged, this, [this](bool visible) {
            if (!visible)
                finish();
        });
        session.get<ChatStore>().follow(*this, room.id());
        auto place = WindowMargin::content(*window);
        place.moveCenter(window->screen()->availableGeometry().center());
        WindowMargin::place(*window, place);
    }
    QMetaObject::invokeMethod(window, "comeForward");
}

void ArtifactWindow::close() {
    if (window)
        window->close();
}

/// The window has closed.
void ArtifactWindow::finish() {
    viewer->invalidate();
    const auto closed = std::exchange(window, nullptr);
    disconnect(closed, nullptr, this, nullptr);
    // The last picture of the page goes a moment after the window, and back to the display that it came from.
    auto* const display = closed->property("display").value<QObject*>();
    display->setParent(qApp);
    connect(closed, &QObject::destroyed, display, &QObject::deleteLater);
    // Qt never deletes a display's seat, with its keymap and an open file. The seat still needs the display.
    auto* const seat = display->property("defaultSeat").value<QObject*>();
    connect(display, &QObject::destroyed, [seat] { delete seat; });
    // First: it shows the viewer.
    closed->deleteLater();
    viewer.reset();
    session.get<ChatStore>().follow(*this, {});
}

#include "moc_ArtifactWindow.cpp"
