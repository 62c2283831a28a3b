#include "ProgramViews.h"

#include "AppStateViewModel.h"
#include "ConfinedPicture.h"
#include "PictureThreads.h"
#include "SpareMemory.h"
#include "ViewEngine.h"

#include <QCoreApplication>
#include <QDir>
#include <QEventLoop>
#include <QGuiApplication>
#include <QQuickWindow>
#include <QTimer>

namespace {

/// Then the chats are read from the disk while the windows are made.
void awaitSession(AppStateViewModel& model) {
    if (!model.restoring)
        return;
    QEventLoop loop;
    const auto known = model.restoring.addNotifier([&loop] { loop.quit(); });
    // The desktop may ask for a password first.
    QTimer::singleShot(100, &loop, &QEventLoop::quit);
    loop.exec();
}

/// Without one, Qt would have the processor play a graphics card: that takes ten times the work, and 90 MB.
bool hasGraphicsCard() {
    return !QDir("/dev/dri").entryList({"renderD*"}, QDir::System).isEmpty() ||
           QFile::exists("/dev/nvidiactl");
}

/// The first window starts the graphics: a driver and its libraries are loaded.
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
    // While another program is in front there is time for that, and what has closed has gone.
    rest.setSingleShot(true);
    QObject::connect(&rest, &QTimer::timeout, SpareMemory::release);
    QObject::connect(qGuiApp, &QGuiApplication::applicationStateChanged, &rest,
                     [this](Qt::ApplicationState state) {
                         if (state != Qt::ApplicationActive)
                             return rest.start(10s);
                         rest.stop();
                         // A chat that is opened shows its pictures at once.
                         pictureThreads().start(ConfinedPicture::prepare);
                     });
    engine = makeViewEngine();
    controls.emplace(engine.get())
        .loadUrl(QUrl("qrc:/qt/qml/Vyn/Clickable.qml"), QQmlComponent::Asynchronous);
    types.emplace(engine.get()).loadUrl(QUrl("qrc:/qt/qml/Vyn/Program.qml"), QQmlComponent::Asynchronous);
}

bool ProgramViews::open(AppStateViewModel& model, bool hidden) {
    awaitSession(model);
    // They need a library. The graphics load so many that no other can be loaded meanwhile.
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
