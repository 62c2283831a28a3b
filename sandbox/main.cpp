#include "Messenger.h"
#include "ProcessSandbox.h"

#include <QGuiApplication>
#include <QQmlApplicationEngine>
#include <QScreen>
#include <QWindow>
#include <cstdlib>
#include <qpa/qwindowsysteminterface.h>
#include <sys/resource.h>

// Runs an agent's page in a separate process, while the messenger shows it in its own window. The arguments
// are a folder in memory, which the messenger creates and deletes, and the number of an inherited socket,
// through which the messenger gets the proxy's port.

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
    if (count < 3)
        return 1;
    const char* const own = arguments[1];
    const int proxy = std::atoi(arguments[2]);
    closeInheritedDescriptors(proxy);
    if (!connectToDisplay() || !dropRootPrivileges(own) || !enterSandbox(own, proxy))
        return 1;
    // The memory limit of each process of Qt WebEngine. Otherwise, a page could use up the computer's memory.
    // All frames and workers of a page share one process.
    constexpr rlimit memory{2ULL << 30, 2ULL << 30};
    setrlimit(RLIMIT_DATA, &memory);
    // Qt WebEngine's processes share memory in this folder, instead of in /dev/shm, which is open to all
    // programs.
    qputenv("TMPDIR", own);
    qputenv("QTWEBENGINE_CHROMIUM_FLAGS",
            qgetenv("QTWEBENGINE_CHROMIUM_FLAGS") +
                " --disable-dev-shm-usage --proxy-bypass-list=<-loopback> --proxy-server=127.0.0.1:" +
                QByteArray::number(proxyPort));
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
