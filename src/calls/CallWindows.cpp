#include "CallWindows.h"

#include "CallController.h"
#include "ChatStore.h"
#include "UserInput.h"
#include "ViewEngine.h"

#include <QGuiApplication>
#include <QQmlComponent>

struct CallWindows::Stage {
    const std::unique_ptr<QQmlEngine> engine = makeViewEngine();
    std::unique_ptr<QObject> window;
};

CallWindows::CallWindows() = default;
CallWindows::~CallWindows() = default;

void CallWindows::begin() {
    connect(model, &AppStateViewModel::sessionBegan, this, &CallWindows::follow);
    follow(model->session());
}

void CallWindows::follow(const Session& session) {
    disconnect(calls);
    callChange = {};
    close();
    if (session.account.id.isEmpty())
        return;
    auto& controller = session.get<CallController>();
    calls = connect(&controller, &CallController::windowRequested, this, [this, session] { show(session); });
    callChange = controller.current.addNotifier([this] { close(); });
}

void CallWindows::show(const Session& session) {
    if (!stage) {
        stage = std::make_unique<Stage>();
        QQmlComponent type(stage->engine.get(), QUrl("qrc:/qt/qml/Vyn/CallWindow.qml"));
        stage->window.reset(type.createWithInitialProperties(
            {{"store", QVariant::fromValue(&session.get<ChatStore>())},
             {"call", QVariant::fromValue(session.get<CallController>().current.value())}}));
        for (const auto& error : type.errors())
            qWarning().noquote() << error.toString();
    }
    if (!stage->window)
        return;
    stage->window->setProperty("elsewhere", UserInput::shared().writing ||
                                                QGuiApplication::applicationState() != Qt::ApplicationActive);
    QMetaObject::invokeMethod(stage->window.get(), "bringToFront");
}

void CallWindows::close() {
    // Delete the window later, because it may have called this function.
    if (const std::shared_ptr last = std::move(stage))
        QMetaObject::invokeMethod(qApp, [last] {}, Qt::QueuedConnection);
}

#include "moc_CallWindows.cpp"
