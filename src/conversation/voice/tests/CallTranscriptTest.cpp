#include "CallTranscriptModel.h"

#include "ChatHistory.h"
#include "HistorySync.h"
#include "SignedIn.h"
#include "TestChats.h"

/// The sheet may close at once.
TEST(CallTranscriptTest, WhatWasAskedForIsLoadedWithoutTheModel) {
    SignedIn nora;
    const auto hana = nora.service.direct("nora", "hana");
    QStringList ids;
    for (int number = 0; number < 600; ++number)
        ids += nora.service.say(hana, "hana", QString::number(number));
    const auto room = loadedChat(nora.session(), hana);
    TranscriptState timeline;
    timeline.conversation = room.get();
    await(timeline.open(
        {.savedPosition = []() -> Task<std::optional<ReadingPosition>> { co_return std::nullopt; },
         .read = [] {}}));
    timeline.jumpTarget = ids[200];
    TaskScope scope;
    const auto jump = scope.start(timeline.jump());
    EVENTUALLY(timeline.passage.value());

    auto model = std::make_unique<CallTranscriptModel>();
    model->room = room.get();
    model->timeline = &timeline;
    model->session = "s";
    model->componentComplete();
    const auto held = timeline.rows().size();
    model->loadEarlier();
    model.reset();
    EVENTUALLY(timeline.rows().size() > held);
}
