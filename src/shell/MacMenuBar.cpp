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
    changes.push_back(inserted.addNotifier([this] { update(); }));
    changes.push_back(model.addNotifier([this] {
        changes.push_back(model->signedIn.addNotifier([this] { update(); }));
        update();
    }));
}

MacMenuBar::~MacMenuBar() = default;

void MacMenuBar::update() {
    if (!inserted || !model.value()) {
        icon.reset();
        return;
    }
    if (!icon) {
        icon = std::make_unique<TrayIcon>(QIcon(":/icon.svg"), tr("Vyn OS"));
        connect(icon.get(), &TrayIcon::activated, this, openMainWindow);
    }
    std::vector<TrayIcon::Entry> menu{{tr("Open Vyn OS"), openMainWindow}};
    if (model->signedIn)
        menu.push_back({tr("New Chat…"), [this] {
                            model->requestNewChat();
                            openMainWindow();
                        }});
    menu.push_back({});
    menu.push_back({tr("Settings…"), [] { ProgramWindows::shared().open("settings"); }});
    menu.push_back({tr("Quit Vyn OS"), [] { QCoreApplication::quit(); }});
    icon->setMenu(std::move(menu));
}

#include "moc_MacMenuBar.cpp"
