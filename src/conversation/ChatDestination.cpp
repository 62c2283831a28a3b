#include "ChatDestination.h"

#include "ProgramWindows.h"

void ChatDestination::open(const QString& room, const std::optional<QString>& message) {
    if (!session.token())
        return;
    place = Place{room, message};
    ProgramWindows::shared().open("mainWindow");
}

#include "moc_ChatDestination.cpp"
