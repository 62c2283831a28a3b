#include "AskSelection.h"

#include "Answer.h"
#include "AppStateViewModel.h"
#include "DesktopNotifications.h"
#include "ProgramWindows.h"
#include "QuickAsk.h"

#include <QClipboard>
#include <QCoreApplication>
#include <QGuiApplication>

namespace {

void refuse(const char* reason) {
    const auto translated = [](const char* text) {
        return QCoreApplication::translate("AskSelection", text);
    };
    DesktopNotifications::shared().show(
        {.id = "ask", .title = translated("Ask Vyn"), .body = translated(reason)});
}

/// At a start, the one who is signed in is not known at once.
Task<> restored(AppStateViewModel& model) {
    if (!model.restoring)
        co_return;
    const Answer<std::monostate> known;
    const auto change = model.restoring.addNotifier([&known] { known.give({}); });
    co_await known;
}

} // namespace

Task<> askAboutSelection(AppStateViewModel& model, QStringList files) {
    AskInput input;
    for (const auto& file : files)
        input.files.append(QUrl(file));
    if (files.isEmpty())
        input.selection = QGuiApplication::clipboard()->text(QClipboard::Selection).trimmed();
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
