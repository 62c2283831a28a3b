#pragma once

#include "ChatStore.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "SampleTalk.h"
#include "SignedInUser.h"

/// Nora's chat with Hana, in which `talk` can send the sample files.
struct MediaChat {
    /// Loads the messages that have been sent so far.
    void load() {
        await(store->inbox.load({}));
        store->select(*store->inbox.row(hana));
        conversation = store->retainedConversation(hana);
        await(conversation->historySync.load({}));
    }

    SignedInUser nora;
    const QString hana = nora.service.direct("nora", "hana");
    service::SampleFiles files{nora.service.world};
    service::SampleTalk talk{nora.service, files, hana};
    ChatStore* store = &nora.restart().get<ChatStore>();
    std::shared_ptr<Conversation> conversation;
};
