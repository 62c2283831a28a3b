#include "VoiceSources.h"

#include "CallSessions.h"
#include "HistorySync.h"
#include "IdText.h"
#include "Quotes.h"

VoiceSources::VoiceSources(Conversation& room)
    : ChatPart(room) {
    connect(&room.historySync, &HistorySync::pageMerged, this, [this] {
        lookup.reset();
        if (this->room.history.loaded().cursor)
            lookup = scope.start(resolve());
    });
}

Task<> VoiceSources::resolve() {
    constexpr qsizetype maximum = 50;
    const auto known = room.revision.value();
    std::vector<QString> open;
    QSet<QString> held;
    for (const auto& message : room.history.loaded().messages) {
        held.insert(message->messageId);
        std::ranges::move(voiceSources(*message), std::back_inserter(open));
    }
    QSet<QString> tried;
    std::map<QString, SharedMessage> found;
    while (!open.empty() && tried.size() < maximum) {
        const auto id = open.back();
        open.pop_back();
        if (held.contains(id) || tried.contains(id) || !isID(id))
            continue;
        tried.insert(id);
        co_await room.quotes.fetch(id);
        if (room.revision.value() != known || room.accessDenied || !room.session.token())
            co_return;
        const auto source = room.history.original(id);
        if (!source || !(*source)->visible() || (*source)->sequenceId <= room.history.loaded().cleared)
            continue;
        const auto further = voiceSources(**source);
        if (spokenSession(**source) || !further.empty())
            found.insert_or_assign(id, *source);
        open.insert(open.end(), further.begin(), further.end());
    }
    if (found != room.history.loaded().callSources)
        room.history.edit([&](History& history) { history.callSources = std::move(found); });
}
