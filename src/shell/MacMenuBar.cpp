#include "MacMenuBar.h"

#include "ProgramWindows.h"
#include "TrayIcon.h"

#include <QCoreApplication>

namespace {

void openMainWindow() {
    ProgramWindows::shared().open("mainWindow");
}

} // namespace

MacMenuBar::MacMenuBar() {
    change = inserted.addNotifier([this] { update(); });
}

MacMenuBar::~MacMenuBar() = default;

void MacMenuBar::update() {
    if (!inserted)
        return icon.reset();
    icon = std::make_unique<TrayIcon>(QIcon(":/icon.svg"), tr("Vyn OS"));
    connect(icon.get(), &TrayIcon::activated, this, openMainWindow);
    icon->setMenu({{tr("Open Vyn OS"), openMainWindow},
                   {},
                   {tr("Settings…"), [] { ProgramWindows::shared().open("settings"); }},
                   {tr("Quit Vyn OS"), [] { QCoreApplication::quit(); }}});
}

#include "moc_MacMenuBar.cpp"
