#include "QuickAsk.h"

#include "ProgramWindows.h"

#include <QTimer>

void QuickAsk::begin(AskInput input, std::function<void()> sent) {
    if (held || !session.token())
        return;
    // Whatever happens to the messages meanwhile has to be known.
    if (input.room)
        session.get<ChatStore>().follow(*this, input.room->id());
    held = makeForViews<AskVynDraft>(session, std::move(input));
    connect(held.get(), &AskVynDraft::sent, this, [this, sent](bool isSeen) {
        // It shows the agent's chat by now, and takes the keyboard before the panel gives it up. Else that
        // goes back to the program from which the question came.
        if (isSeen) {
            ProgramWindows::shared().open("mainWindow");
            // GNOME loses count of which window is above which when one goes while another is raised.
            QTimer::singleShot(200, this, [this, shown = held.get()] {
                if (held.get() == shown)
                    close();
            });
        } else {
            close();
        }
        if (sent)
            sent();
    });
    draft = held.get();
}

void QuickAsk::open(AskInput input, std::function<void()> sent) {
    begin(std::move(input), std::move(sent));
    if (held)
        ProgramWindows::shared().open("ask");
}

void QuickAsk::close() {
    draft = nullptr;
    if (const auto last = std::exchange(held, nullptr)) {
        last->cancel();
        session.get<ChatStore>().follow(*this, {});
        // The window that shows it goes first.
        QMetaObject::invokeMethod(this, [last] {}, Qt::QueuedConnection);
    }
}

void QuickAsk::end() {
    close();
    SessionPart::end();
}

#include "moc_QuickAsk.cpp"
