#pragma once

#include "ChatStore.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "SampleTalk.h"
#include "SignedIn.h"

/// Nora's chat with Hana, who sends her what the service has as samples.
struct MediaChat {
    /// Loads what has been sent so far.
    void load() {
        await(store->inbox.load({}));
        store->select(*store->inbox.row(hana));
        room = store->retainedRoom(hana);
        await(room->historySync.load({}));
    }

    SignedIn nora;
    const QString hana = nora.service.direct("nora", "hana");
    service::SampleFiles files{nora.service.world};
    service::SampleTalk talk{nora.service, files, hana};
    ChatStore* store = &nora.restart().get<ChatStore>();
    std::shared_ptr<Conversation> room;
};
