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
    hasAccount.setBinding([this] { return model.value() && model->signedIn; });
    change = inserted.addNotifier([this] { update(); });
    accountChange = hasAccount.addNotifier([this] {
        if (icon)
            fillMenu();
    });
}

MacMenuBar::~MacMenuBar() = default;

void MacMenuBar::update() {
    if (!inserted)
        return icon.reset();
    icon = std::make_unique<TrayIcon>(QIcon(":/icon.svg"), tr("Vyn OS"));
    connect(icon.get(), &TrayIcon::activated, this, openMainWindow);
    fillMenu();
}

void MacMenuBar::fillMenu() {
    std::vector<TrayIcon::Entry> entries{{tr("Open Vyn OS"), openMainWindow}};
    if (hasAccount) {
        entries.push_back({tr("Ask Vyn…"), [] { ProgramWindows::shared().open("ask"); }});
        entries.push_back({tr("New Chat…"), [this] {
                               model->requestNewChat();
                               openMainWindow();
                           }});
    }
    entries.push_back({});
    entries.push_back({tr("Settings…"), [] { ProgramWindows::shared().open("settings"); }});
    entries.push_back({tr("Quit Vyn OS"), [] { QCoreApplication::quit(); }});
    icon->setMenu(std::move(entries));
}

#include "moc_MacMenuBar.cpp"
