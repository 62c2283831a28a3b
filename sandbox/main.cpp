#include "Messenger.h"
#include "ProcessSandbox.h"

#include <QGuiApplication>
#include <QQmlApplicationEngine>
#include <QScreen>
#include <QWindow>
#include <qpa/qwindowsysteminterface.h>
#include <sys/resource.h>

// Runs an agent's page in a separate process, while the messenger shows it in its own window. The argument is
// a folder in memory, which the messenger creates and deletes.

namespace {

/// Makes the screen as large as the page. Otherwise, Qt WebEngine could open drop-down lists outside of the
/// page, where they aren't visible.
class ScreenResizer : public QObject {
public:
    using QObject::QObject;

    bool eventFilter(QObject* object, QEvent* event) override {
        if (event->type() == QEvent::Resize) {
            const QRect place({}, static_cast<QResizeEvent*>(event)->size());
            // Update the screen immediately, because the page reads the screen's size when its own changes.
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
    closeInheritedDescriptors();
    if (!connectToDisplay() || !dropRootPrivileges(own) || !enterSandbox(Network::web, own))
        return 1;
    // The memory limit of each process of Qt WebEngine. Otherwise, a page could use up the computer's memory.
    // All frames and workers of a page share one process.
    constexpr rlimit memory{2ULL << 30, 2ULL << 30};
    setrlimit(RLIMIT_DATA, &memory);
    // Qt WebEngine's processes share memory in this folder, instead of in /dev/shm, which is open to all
    // programs.
    qputenv("TMPDIR", own);
    qputenv("QTWEBENGINE_CHROMIUM_FLAGS", qgetenv("QTWEBENGINE_CHROMIUM_FLAGS") + " --disable-dev-shm-usage");
    // Qt WebEngine needs this attribute, and it can't be set after the application has been created.
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    QGuiApplication application(count, arguments);
    Messenger messenger;
    QQmlApplicationEngine engine;
    engine.setInitialProperties({{"messenger", QVariant::fromValue<QObject*>(&messenger)}});
    engine.load(QUrl("qrc:/Page.qml"));
    if (engine.rootObjects().isEmpty())
        return 1;
    ScreenResizer screenResizer;
    engine.rootObjects().constFirst()->installEventFilter(&screenResizer);
    return application.exec();
}
