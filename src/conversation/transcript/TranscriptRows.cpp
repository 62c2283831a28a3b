#include "TranscriptRows.h"

TranscriptRows::TranscriptRows(const Content& content) {
    ids.reserve(content.messages.size() + content.pending.size() + 2);
    if (content.older)
        ids.push_back(TranscriptID::older());
    for (const auto& message : content.messages) {
        const auto send = content.confirmed.request(*message);
        ids.push_back(send ? TranscriptID::send(*send) : TranscriptID::message(message->messageId));
    }
    for (const auto& send : content.pending) {
        if (content.confirmed.contains(send.id()))
            continue;
        pending.push_back(send);
        ids.push_back(TranscriptID::send(send.id()));
    }
    if (content.typing)
        ids.push_back(TranscriptID::typing());
}
