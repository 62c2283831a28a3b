#include "QuickAsk.h"

#include "ProgramWindows.h"

#include <QTimer>

void QuickAsk::begin(AskInput input, std::function<void()> sent) {
    if (currentDraft || !session.token())
        return;
    // Follow the chat, so that changes to the messages are noticed.
    if (input.conversation)
        session.get<ChatStore>().follow(*this, input.conversation->id());
    currentDraft = makeSharedDeletedLater<AskVynDraft>(session, std::move(input));
    connect(currentDraft.get(), &AskVynDraft::sent, this, [this, sent](bool isSeen) {
        // Bring the main window to the front before the panel closes. Otherwise, the focus would return to
        // the program that was used before.
        if (isSeen) {
            ProgramWindows::shared().open("mainWindow");
            // GNOME confuses the order of the windows if one closes while another is raised, so close the
            // panel a little later.
            QTimer::singleShot(200, this, [this, shown = currentDraft.get()] {
                if (currentDraft.get() == shown)
                    close();
            });
        } else {
            close();
        }
        if (sent)
            sent();
    });
    draft = currentDraft.get();
}

void QuickAsk::open(AskInput input, std::function<void()> sent) {
    begin(std::move(input), std::move(sent));
    if (currentDraft)
        ProgramWindows::shared().open("ask");
}

void QuickAsk::close() {
    draft = nullptr;
    if (const auto last = std::exchange(currentDraft, nullptr)) {
        last->cancel();
        session.get<ChatStore>().follow(*this, {});
        // Delete the draft later, after the window that shows it.
        QMetaObject::invokeMethod(this, [last] {}, Qt::QueuedConnection);
    }
}

void QuickAsk::end() {
    close();
    SessionPart::end();
}

#include "moc_QuickAsk.cpp"
