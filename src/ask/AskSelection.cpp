#include "AskSelection.h"

#include "AppStateViewModel.h"
#include "Clock.h"
#include "DesktopNotifications.h"
#include "ProgramWindows.h"
#include "QuickAsk.h"
#include "SharedPromise.h"
#include "WaylandDesktop.h"

#include <QClipboard>
#include <QCoreApplication>
#include <QGuiApplication>
#include <QRasterWindow>

namespace {

void refuse(const char* reason) {
    const auto translated = [](const char* text) {
        return QCoreApplication::translate("AskSelection", text);
    };
    DesktopNotifications::shared().show(
        {.id = "ask", .title = translated("Ask Vyn"), .body = translated(reason)});
}

/// Waits until the account has been restored after the start of the program.
Task<> restored(AppStateViewModel& model) {
    if (!model.restoring)
        co_return;
    const SharedPromise<std::monostate> known;
    const auto change = model.restoring.addNotifier([&known] { known.resolve({}); });
    co_await known;
}

/// On Wayland, only a program with the focus can read what is selected in other programs. Some desktops apply
/// that to X11 programs, too. This invisible window takes the focus, and keeps it until the panel opens.
class KeyboardWindow : public QRasterWindow {
public:
    KeyboardWindow() {
        auto format = requestedFormat();
        format.setAlphaBufferSize(8);
        setFormat(format);
        setFlags(Qt::Window | Qt::FramelessWindowHint);
        setTitle(QCoreApplication::translate("AskSelection", "Ask Vyn"));
        resize(1, 1);
    }

    Task<> takeKeyboard() {
        const SharedPromise<std::monostate> done;
        connect(this, &QWindow::activeChanged, this, [done] { done.resolve({}); });
        show();
        requestActivate();
        // The desktop may refuse the focus.
        TaskScope patience;
        patience.start([done]() -> Task<> {
            co_await sleepFor(1s);
            done.resolve({});
        });
        co_await done;
    }
};

} // namespace

Task<> askAboutSelection(AppStateViewModel& model, QStringList files) {
    AskInput input;
    for (const auto& file : files)
        input.files.append(QUrl(file));
    std::optional<KeyboardWindow> keyboard;
    if (files.isEmpty()) {
        if (isWaylandDesktop() && !QGuiApplication::focusWindow())
            co_await keyboard.emplace().takeKeyboard();
        input.selection = QGuiApplication::clipboard()->text(QClipboard::Selection).trimmed();
    }
    co_await restored(model);

    if (!model.signedIn)
        co_return refuse(QT_TRANSLATE_NOOP("AskSelection", "Sign in to Vyn OS first."));
    auto& ask = model.session().get<QuickAsk>();
    if (ask.draft) {
        ProgramWindows::shared().open("ask");
        co_return refuse(QT_TRANSLATE_NOOP("AskSelection", "Finish your open question first."));
    }
    if (input.files.isEmpty() && input.selection.isEmpty())
        co_return refuse(QT_TRANSLATE_NOOP("AskSelection", "Select text or files."));
    ask.open(std::move(input), {});
}
