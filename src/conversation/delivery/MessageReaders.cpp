#include "MessageReaders.h"

#include "ChatHistory.h"
#include "DateText.h"
#include "Dates.h"
#include "Membership.h"
#include "MessageReceipts.h"

#include <algorithm>

namespace {

QString timeText(const std::optional<QString>& time) {
    const auto date = time ? dateFromIso(*time) : std::nullopt;
    return date ? dateText(*date, "yMMMdjmm") : QString();
}

} // namespace

bool offersReaderList(const ChatMessage& message, const Chat& chat, const QString& account) {
    const auto& kind = message.content.contentType;
    return chat.type == u"group" && chat.conversationId == message.conversationId &&
           message.sequenceId >= 1 && message.visible() && kind != u"recalled" && kind != u"tickle" &&
           kind != u"activity" && message.isOwn(account);
}

void MessageReaders::begin() {
    sent.setBinding([this] {
        const auto message = conversation->history.original(messageId);
        return message ? timeText((*message)->createdAt) : QString();
    });
    known.setBinding([this] { return delivery().has_value(); });
    load();
}

std::optional<Delivery> MessageReaders::delivery() const {
    const auto& current = conversation->receipts.current();
    return current && current->messageId == messageId ? current : loaded.value();
}

void MessageReaders::load() {
    loading.begin([this]() -> Task<> { loaded = co_await conversation->receipts.readers(messageId); });
    show();
}

void MessageReaders::show() {
    std::vector<Row> list;
    follower.observe([&] {
        const auto shown = delivery();
        if (!shown)
            return;
        const auto& members = conversation->membership.members();
        for (const auto& reader : shown->readBy) {
            const auto member = std::ranges::find_if(members, [&](const ChatDetails::Member& one) {
                return one.userId == reader.userId && one.user && one.user->id == reader.userId;
            });
            const auto person = member == members.end()
                                    ? Person{.id = reader.userId, .displayName = tr("Participant")}
                                    : *member->user;
            list.push_back({.id = reader.userId,
                            .name = person.name(),
                            .url = person.avatarUrl.value_or(QString()),
                            .agent = person.showsVynBadge(),
                            .time = timeText(reader.readAt),
                            .subject = ProfileSubject::of(person)});
        }
    });
    rows.set(std::move(list));
}

#include "moc_MessageReaders.cpp"
