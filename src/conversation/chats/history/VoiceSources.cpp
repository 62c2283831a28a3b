#include "VoiceSources.h"

#include "CallSessions.h"
#include "HistorySync.h"
#include "IdText.h"
#include "Quotes.h"

VoiceSources::VoiceSources(Conversation& conversation)
    : ChatPart(conversation) {
    connect(&conversation.historySync, &HistorySync::pageMerged, this, [this] {
        lookup.reset();
        if (this->conversation.history.loaded().cursor)
            lookup = scope.start(resolve());
    });
}

Task<> VoiceSources::resolve() {
    constexpr qsizetype maximum = 50;
    const auto known = conversation.revision.value();
    std::vector<QString> open;
    QSet<QString> held;
    for (const auto& message : conversation.history.loaded().messages) {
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
        co_await conversation.quotes.fetch(id);
        if (conversation.revision.value() != known || conversation.accessDenied ||
            !conversation.session.token())
            co_return;
        const auto source = conversation.history.original(id);
        if (!source || !(*source)->visible() ||
            (*source)->sequenceId <= conversation.history.loaded().cleared)
            continue;
        const auto further = voiceSources(**source);
        if (spokenSession(**source) || !further.empty())
            found.insert_or_assign(id, *source);
        open.insert(open.end(), further.begin(), further.end());
    }
    if (found != conversation.history.loaded().callSources)
        conversation.history.edit([&](History& history) { history.callSources = std::move(found); });
}
