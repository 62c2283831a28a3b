#pragma once

#include "Conversation.h"
#include "HistoryPage.h"
#include "LibraryFile.h"

#include <QUrl>

/// What a question is about, as far as that is known when it begins.
struct AskInput {
    /// Messages of that chat.
    std::vector<SharedMessage> messages;
    std::shared_ptr<Conversation> room;
    /// Text that is selected in another program.
    QString selection;
    /// Files that are.
    QList<QUrl> files;
    /// Files that the account keeps on the service.
    std::vector<LibraryFile> library;
};
