#include "Confinement.h"
#include "Messenger.h"

#include <QGuiApplication>
#include <QQmlApplicationEngine>
#include <QScreen>
#include <QWindow>
#include <qpa/qwindowsysteminterface.h>
#include <sys/resource.h>

// Runs a page that an agent has built, apart from the program in whose window it is seen. Its argument is a
// folder in memory that the messenger has made for it and takes away after it.

namespace {

/// The engine opens a list where the screen has room for it. Of the screen a page has its own place only.
class Place : public QObject {
public:
    using QObject::QObject;

    bool eventFilter(QObject* object, QEvent* event) override {
        if (event->type() == QEvent::Resize) {
            const QRect place({}, static_cast<QResizeEvent*>(event)->size());
            // The page looks at the screen when it learns its own size.
            QWindowSystemInterface::setSynchronousWindowSystemEvents(true);
            QWindowSystemInterface::handleScreenGeometryChange(static_cast<QWindow*>(object)->screen(), place,
                                                               place);
            QWindowSystemInterface::setSynchronousWindowSystemEvents(false);
        }
        return false;
    }
};

} // namespace

int main(int count, char** arguments) {
    const char* const own = count > 1 ? arguments[1] : "";
    closeInherited();
    if (!connectDisplay() || !leaveRoot(own) || !confine(Network::web, own))
        return 1;
    // For each of the engine's processes: a page could else take all that the computer has.
    constexpr rlimit memory{2ULL << 30, 2ULL << 30};
    setrlimit(RLIMIT_DATA, &memory);
    // The engine's processes share memory there, and not where all programs do.
    qputenv("TMPDIR", own);
    qputenv("QTWEBENGINE_CHROMIUM_FLAGS", qgetenv("QTWEBENGINE_CHROMIUM_FLAGS") + " --disable-dev-shm-usage");
    // The engine needs it, and can't ask for it once there is an application.
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    QGuiApplication application(count, arguments);
    Messenger messenger;
    QQmlApplicationEngine engine;
    engine.setInitialProperties({{"messenger", QVariant::fromValue<QObject*>(&messenger)}});
    engine.load(QUrl("qrc:/Page.qml"));
    if (engine.rootObjects().isEmpty())
        return 1;
    Place place;
    engine.rootObjects().constFirst()->installEventFilter(&place);
    return application.exec();
}
