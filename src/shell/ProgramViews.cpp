#include "ProgramViews.h"

#include "AppStateViewModel.h"
#include "PictureThreads.h"
#include "SandboxedPicture.h"
#include "SpareMemory.h"
#include "ViewEngine.h"

#include <QCoreApplication>
#include <QDir>
#include <QEventLoop>
#include <QGuiApplication>
#include <QQuickWindow>
#include <QTimer>

namespace {

/// Waits for the saved sign-in, so that the chats are read from the disk while the windows are being created.
void awaitSession(AppStateViewModel& model) {
    if (!model.restoring)
        return;
    QEventLoop loop;
    const auto known = model.restoring.addNotifier([&loop] { loop.quit(); });
    // Don't wait if the desktop asks for a password first.
    QTimer::singleShot(100, &loop, &QEventLoop::quit);
    loop.exec();
}

/// Without a graphics card, Qt would use OpenGL emulated by the processor. That takes ten times the work and
/// 90 MB more memory than Qt's software renderer.
bool hasGraphicsCard() {
    return !QDir("/dev/dri").entryList({"renderD*"}, QDir::System).isEmpty() ||
           QFile::exists("/dev/nvidiactl");
}

/// Creating the first window loads the graphics driver and its libraries.
void startGraphics() {
    const QQuickWindow window;
}

void awaitTypes(const QQmlComponent& types) {
    if (!types.isLoading())
        return;
    QEventLoop loop;
    QObject::connect(&types, &QQmlComponent::statusChanged, &loop, &QEventLoop::quit);
    loop.exec();
}

} // namespace

ProgramViews::ProgramViews() {
    if (!hasGraphicsCard())
        QQuickWindow::setGraphicsApi(QSGRendererInterface::Software);
    SpareMemory::limit();
    // Release unused memory 10 s after the program was last active. By then, closed views have been deleted.
    rest.setSingleShot(true);
    QObject::connect(&rest, &QTimer::timeout, SpareMemory::release);
    QObject::connect(qGuiApp, &QGuiApplication::applicationStateChanged, &rest,
                     [this](Qt::ApplicationState state) {
                         if (state != Qt::ApplicationActive)
                             return rest.start(10s);
                         rest.stop();
                         // Start the sandboxed picture decoder in advance, so that a chat shows its pictures
                         // immediately.
                         pictureThreads().start(SandboxedPicture::prepare);
                     });
    engine = makeViewEngine();
    controls.emplace(engine.get())
        .loadUrl(QUrl("qrc:/qt/qml/Vyn/Clickable.qml"), QQmlComponent::Asynchronous);
    types.emplace(engine.get()).loadUrl(QUrl("qrc:/qt/qml/Vyn/Program.qml"), QQmlComponent::Asynchronous);
}

bool ProgramViews::open(AppStateViewModel& model, bool hidden) {
    awaitSession(model);
    // Loading these types needs a library, and the dynamic linker is blocked while the graphics libraries are
    // being loaded.
    awaitTypes(*controls);
    startGraphics();
    awaitTypes(*types);
    program.reset(types->createWithInitialProperties(
        {{"model", QVariant::fromValue(&model)}, {"startsHidden", hidden}}));
    for (const auto& error : types->errors())
        qWarning().noquote() << error.toString();
    types.reset();
    controls.reset();
    return program != nullptr;
}
