#include "Areas.h"
#include "Service.h"

namespace service {

namespace {

struct Query {
    explicit Query(const Call& call)
        : words(foldedForSearch(call.parameter("q")).simplified().split(' ', Qt::SkipEmptyParts)) {
        if (words.isEmpty())
            throw Refusal{400, "Say what to search for."};
    }

    bool matches(const QString& text) const {
        const auto plain = foldedForSearch(text);
        return std::ranges::all_of(words, [&](const auto& word) { return plain.contains(word); });
    }

    QStringList words;
};

/// The text of the message and the names of its files.
QString wordsOf(const Message& message) {
    auto words = textOf(message);
    for (const QJsonValue part : message.content["parts"].toArray())
        words += '\n' + part["filename"].toString();
    return words;
}

bool isSearchable(const Message& message) {
    return !message.isRecalled() && message.type() != "activity";
}

bool isOfType(const Message& message, const QString& type) {
    if (message.type() == type)
        return true;
    for (const QJsonValue part : message.content["parts"].toArray())
        if (part["type"] == type || (type == "image" && part["type"] == "image_content"))
            return type != "text";
    return false;
}

/// Converts a time to the format of messages, with exactly three digits after the point, so that they can be
/// compared as text.
QString comparable(const QString& time) {
    const auto fraction = time.section('.', 1).remove('Z').leftJustified(3, '0', true);
    return time.isEmpty() ? time : time.section('.', 0, 0).remove('Z') + '.' + fraction + 'Z';
}

QJsonValue searchMessages(const Service& service, const Call& call) {
    const Query query(call);
    const auto chat = call.parameter("conversation_id"), type = call.parameter("content_type"),
               sender = call.parameter("sender_id"), after = comparable(call.parameter("after")),
               before = comparable(call.parameter("before"));
    if (!chat.isEmpty())
        service.chats.chat(chat, call.caller.id);
    std::vector<const Message*> found;
    for (const auto& [id, conversation] : service.world.chats) {
        const auto* member = conversation.member(call.caller.id);
        if (!member || (!chat.isEmpty() && id != chat))
            continue;
        for (const auto* message : service.chats.history(id))
            if (message->created > after && (before.isEmpty() || message->created < before) &&
                (sender.isEmpty() || message->author == sender) &&
                (type.isEmpty() || isOfType(*message, type)) && isSearchable(*message) &&
                service.chats.isVisible(*message, *member) && query.matches(wordsOf(*message)))
                found.push_back(message);
    }
    std::ranges::sort(found, std::greater(), &Message::created);
    const auto shown = std::min<size_t>(found.size(), call.number("limit", 50, 1, 100));
    QJsonArray results;
    for (size_t index = 0; index < shown; ++index)
        results.append(QJsonObject{{"message", service.wire.message(*found[index], call.caller.id)}});
    return QJsonObject{{"results", results}, {"has_more", shown < found.size()}};
}

struct ChatMatch {
    const Chat* chat;
    const Message* message = nullptr;
    int messages = 0;
    bool byName = false;

    /// The sort key: matches by name come first, then the newest messages.
    QString rank() const { return (byName ? "1" : "0") + (message ? message->created : QString()); }
};

QJsonValue searchChats(const Service& service, const Call& call) {
    const Query query(call);
    std::vector<ChatMatch> matches;
    for (const auto& [id, chat] : service.world.chats) {
        const auto* member = chat.member(call.caller.id);
        if (!member)
            continue;
        ChatMatch match{.chat = &chat};
        match.byName = query.matches(service.chats.row(chat, call.caller.id)["title"].toString());
        for (const auto* message : service.chats.history(id))
            if (isSearchable(*message) && service.chats.isVisible(*message, *member) &&
                query.matches(wordsOf(*message))) {
                match.message = message;
                ++match.messages;
            }
        if (match.byName || match.message)
            matches.push_back(match);
    }
    std::ranges::sort(matches, std::greater(), &ChatMatch::rank);
    const size_t begin = std::min<size_t>(matches.size(), call.number("offset", 0, 0, 1000000));
    const size_t end = std::min(matches.size(), begin + call.number("limit", 50, 1, 100));
    QJsonArray results;
    for (size_t index = begin; index < end; ++index) {
        const auto& match = matches[index];
        QJsonObject result{{"conversation", service.chats.row(*match.chat, call.caller.id)},
                           {"message_count", match.messages},
                           {"match_type", match.byName ? "name" : "message"}};
        if (match.message)
            result["message"] = service.wire.message(*match.message, call.caller.id);
        results.append(result);
    }
    QJsonObject page{{"results", results}};
    if (end < matches.size())
        page["next_offset"] = qint64(end);
    return page;
}

} // namespace

void serveSearch(Service& service) {
    service.api.route("GET", "/messages/search",
                      [&](const Call& call) { return searchMessages(service, call); });
    service.api.route("GET", "/conversations/search",
                      [&](const Call& call) { return searchChats(service, call); });
}

} // namespace service
