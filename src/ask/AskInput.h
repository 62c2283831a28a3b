#pragma once

#include "Conversation.h"
#include "HistoryPage.h"
#include "LibraryFile.h"

#include <QUrl>

/// What a question is about when its panel opens.
struct AskInput {
    /// Messages of the chat `conversation`.
    std::vector<SharedMessage> messages;
    std::shared_ptr<Conversation> conversation;
    /// Text that is selected in another program.
    QString selection;
    /// Files that are selected in another program.
    QList<QUrl> files;
    /// Files that the account keeps on the service.
    std::vector<LibraryFile> library;
};
