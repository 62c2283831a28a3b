#include "TrayMenu.h"

#include "BusCall.h"
#include "Clock.h"
#include "DesktopNotifications.h"
#include "KeyValueStore.h"
#include "ProgramWindows.h"
#include "TrayIcon.h"

#include <QCoreApplication>

namespace {

const auto toldKey = QStringLiteral("keepsRunning");

void openMainWindow() {
    ProgramWindows::shared().open("mainWindow");
}

} // namespace

TrayMenu::TrayMenu() {
    hasAccount.setBinding([this] { return model.value() && model->signedIn; });
    connect(&DesktopNotifications::shared(), &DesktopNotifications::answered, this,
            [](const DesktopNotification& notification) {
                if (notification.id == toldKey)
                    openMainWindow();
            });
    inserted.onChange(this, &TrayMenu::update);
    hasAccount.onChange(this, [this] {
        if (icon)
            fillMenu();
    });
}

TrayMenu::~TrayMenu() = default;

void TrayMenu::update() {
    if (!inserted)
        return icon.reset();
    icon = std::make_unique<TrayIcon>(QIcon(":/icon.svg"), tr("Vyn OS"));
    connect(icon.get(), &TrayIcon::activated, this, openMainWindow);
    fillMenu();
}

void TrayMenu::announceBackgroundRun() {
    if (!icon || !icon->isShown())
        scope.start(announceOnce());
}

Task<> TrayMenu::announceOnce() {
    auto& defaults = KeyValueStore::standard();
    // Don't notify if the window closes because the program ends.
    co_await sleepFor(1s);
    if (defaults.data(toldKey))
        co_return;
    try {
        co_await DesktopNotifications::shared().show(
            {.id = toldKey,
             .title = tr("Vyn OS keeps running"),
             .body = tr("New messages will keep arriving. To quit, press Ctrl+Q in the window.")});
        defaults.setValue(toldKey, true);
    } catch (const BusFailure&) {
        // Try again the next time.
    }
}

void TrayMenu::fillMenu() {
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

#include "moc_TrayMenu.cpp"
