#include "ArtifactWindow.h"

#include "ArtifactViewer.h"
#include "ChatStore.h"
#include "TruncatedBuffers.h"
#include "ViewerWindows.h"
#include "WindowMargin.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QLibrary>
#include <QScreen>
#include <QStandardPaths>

namespace {

/// Returns whether a Wayland display can create its socket. If it can't, the display ends the program.
bool hasPlaceForDisplay() {
    constexpr auto name = "XDG_RUNTIME_DIR";
    if (!qEnvironmentVariableIsSet(name))
        qputenv(name, QFile::encodeName(QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation)));
    return QFileInfo(qEnvironmentVariable(name)).isWritable();
}

/// Returns the object through which input methods write into a page, or null.
QObject* textInputOf(QObject* seat) {
    // `QWaylandObject::extension`. The library is only loaded with the first display.
    static const auto extension = reinterpret_cast<QObject* (*)(QObject* seat, const QByteArray& name)>(
        QLibrary("Qt6WaylandCompositor", 6).resolve("_ZN14QWaylandObject9extensionERK10QByteArray"));
    return extension ? extension(seat, "zwp_text_input_v2") : nullptr;
}

} // namespace

void ArtifactWindow::end() {
    close();
    SessionPart::end();
}

void ArtifactWindow::open(const ArtifactLink& link, Conversation& conversation, const QQuickItem& beside) {
    if (!session.token() || conversation.accountID() != session.account.id || conversation.accessDenied ||
        !hasPlaceForDisplay())
        return;
    const bool isShown = window && viewer->conversation.get() == &conversation &&
                         viewer->link.id == link.id && !viewer->invalidated;
    if (!isShown && !(window && viewer->sending)) {
        close();
        // A hacked page could truncate the memory that contains its pictures, which would crash this program.
        surviveTruncatedBuffers();
        viewer = makeSharedDeletedLater<ArtifactViewer>(link, conversation.shared_from_this(), scope);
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
        session.get<ChatStore>().follow(*this, conversation.id());
        auto place = WindowMargin::content(*window);
        place.moveCenter(window->screen()->availableGeometry().center());
        WindowMargin::place(*window, place);
    }
    QMetaObject::invokeMethod(window, "bringToFront");
}

void ArtifactWindow::close() {
    if (window)
        window->close();
}

/// Called when the window has closed.
void ArtifactWindow::finish() {
    viewer->invalidate();
    const auto closed = std::exchange(window, nullptr);
    disconnect(closed, nullptr, this, nullptr);
    // The page's last picture is released shortly after the window has been deleted, and still needs the
    // display.
    auto* const display = closed->property("display").value<QObject*>();
    display->setParent(qApp);
    connect(closed, &QObject::destroyed, display, [display] {
        // Let the display notice that the page has ended. If a program is still connected when its display is
        // deleted, Qt never frees its objects.
        QMetaObject::invokeMethod(display, "processWaylandEvents");
        display->deleteLater();
    });
    // Qt never deletes the display's seat, which holds a keymap and an open file, and the seat's text input.
    // The seat needs data of the display that still exists when `destroyed` is emitted.
    auto* const seat = display->property("defaultSeat").value<QObject*>();
    connect(display, &QObject::destroyed, [seat] {
        delete textInputOf(seat);
        delete seat;
    });
    // Delete the window first, because it uses the viewer.
    closed->deleteLater();
    viewer.reset();
    session.get<ChatStore>().follow(*this, {});
}

#include "moc_ArtifactWindow.cpp"
