#include "ChatFileRequest.h"

#include "ChatMessage.h"
#include "NetworkError.h"

#include <algorithm>

namespace {

using Participant = ChatFileRequest::Participant;

bool isPlain(const QString& path) {
    const auto letters = path.toUcs4();
    return !path.isEmpty() && std::ranges::none_of(letters, [](uint letter) {
        const auto category = QChar::category(letter);
        return category == QChar::Other_Control || category == QChar::Other_Format;
    });
}

/// Returns the agent that wrote the message, or nothing if there isn't exactly one.
std::optional<Participant> writerOf(const ChatMessage& message, const std::vector<Participant>& group) {
    const auto assistant = message.author.assistant ? message.author.assistant->id : std::nullopt;
    std::optional<Participant> writer;
    for (const auto& agent : group) {
        const bool isWriter =
            assistant ? agent.assistantId == assistant : agent.userId == message.author.user.id;
        if (!isWriter || !agent.agentUser || agent.agentUser->id != agent.userId)
            continue;
        if (writer)
            return std::nullopt;
        writer = agent;
    }
    return writer;
}

} // namespace

QString ChatFileRequest::prompt() const {
    // Not translated, because agents read this text.
    return QStringLiteral("Please share the file at %1 here as a private chat attachment so I can open it.")
        .arg(path);
}

ChatFileRequest::Addressed
ChatFileRequest::draft(const ChatMessage& source,
                       const std::optional<std::vector<Participant>>& group) const {
    if (message != source.messageId || !source.isVyn() || !source.visible() || source.recalled() ||
        !isPlain(path))
        throw NetworkError(NetworkError::Kind::invalidResponse);
    Addressed result{.draft = {.text = prompt(), .parentId = message}};
    if (!group)
        return result;

    result.recipient = writerOf(source, *group);
    if (!result.recipient || result.recipient->userId == u"all" ||
        ChatMentionDraft::containsAllMention(prompt()))
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto mention = ChatMentionDraft::quoted('@' + source.author.name());
    result.draft.text = mention + ' ' + prompt();
    result.draft.tokens = {
        {.range = {0, mention.size()}, .text = mention, .userId = result.recipient->userId}};
    return result;
}
