#include "AskVynShortcut.h"

#include "DesktopEntry.h"
#include "KeyValueStore.h"
#include "ProgramWindows.h"
#include "WaylandDesktop.h"

namespace {

const QString key = "askVynShortcut";

} // namespace

AskVynShortcut::AskVynShortcut()
    : keys(Qt::ControlModifier | Qt::ShiftModifier | Qt::Key_Space, tr("Ask Vyn")) {
    if (isWaylandDesktop())
        command = DesktopEntry::standard().launcher() + " --ask";
    enabled = KeyValueStore::standard().value<bool>(key).value_or(true);
    enabled.onChange(this, [this] {
        KeyValueStore::standard().setValue(key, enabled.value());
        update();
    });
    session.setBinding([this] { return model.value() && model->signedIn ? model->sessionID : QUuid(); });
    session.onChange(this, &AskVynShortcut::update);
    connect(&keys, &GlobalShortcut::pressed, this, [] { ProgramWindows::shared().open("ask"); });
}

void AskVynShortcut::update() {
    taking.reset();
    if (enabled && !session.value().isNull()) {
        taking = scope.start(registerShortcut());
        return;
    }
    keys.disable();
    unavailable = false;
}

Task<> AskVynShortcut::registerShortcut() {
    unavailable = !co_await keys.enable();
}

#include "moc_AskVynShortcut.cpp"
