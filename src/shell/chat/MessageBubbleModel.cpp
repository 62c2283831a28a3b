#include "MessageBubbleModel.h"

#include "MessageDocuments.h"
#include "MessageElements.h"
#include "MessageReaction.h"
#include "MessageReceipts.h"
#include "MessageTime.h"
#include "ReactionChips.h"
#include "SenderProfile.h"
#include "Tickles.h"

namespace {

/// In direct chats, the reactions are above the bubble and overlap it a little.
constexpr int badgeHeight = 24;

} // namespace

template <class T, class Value>
void MessageBubbleModel::derive(ObservedValue<T>& property, Value value) {
    property.setBinding([this, value]() -> T {
        if (!row.value() || !conversation.value() || !store.value())
            return {};
        const auto message = row->message.value();
        return message ? value(**message) : T();
    });
}

MessageBubbleModel::MessageBubbleModel() {
    derive(messageId, [](const ChatMessage& message) { return message.messageId; });
    derive(line, [this](const ChatMessage& message) {
        return message.callLine(conversation->accountID()) ? QString() : messageLine(shown()).text;
    });
    derive(call, [this](const ChatMessage& message) {
        return message.callLine(conversation->accountID()).has_value();
    });
    derive(own, [this](const ChatMessage& message) {
        const auto ended = message.callLine(conversation->accountID());
        return ended ? ended->outgoing : message.isOwn(conversation->accountID());
    });
    derive(direct, [this](const ChatMessage&) { return conversation->isDirect(); });
    derive(latest, [this](const ChatMessage& message) {
        const auto newest = own ? conversation->receipts.latestOwn() : std::nullopt;
        return newest && (*newest)->messageId == message.messageId;
    });
    derive(elements, [this](const ChatMessage& message) {
        return line.value().isEmpty() ? elementsOf(message) : QVariantList{lineElement()};
    });
    derive(avatarName, [this](const ChatMessage& message) {
        return own ? conversation->session.currentProfile().label() : message.author.name();
    });
    derive(avatarUrl, [this](const ChatMessage& message) {
        const auto account = own ? conversation->session.currentProfile().avatarUrl : std::nullopt;
        return account ? *account : message.author.user.avatarUrl.value_or(QString());
    });
    derive(hasProfile, [this](const ChatMessage& message) {
        return senderProfile(message) || conversation->get<Tickles>().target(message);
    });
    derive(avatarTop, [this](const ChatMessage& message) {
        const bool lowered = direct && !showsAuthor(message) && !message.parentId &&
                             !MessageReaction::groups(message.reactions).empty();
        return lowered ? badgeHeight : 0;
    });
    derive(widest, [this](const ChatMessage&) { return widthLimit(row->paneWidth); });
    derive(summary, [this](const ChatMessage&) { return spokenRow(shown(), avatarName, line); });
    derive(preface, [this](const ChatMessage&) {
        QStringList lines;
        if (row->startsUnread)
            lines += tr("New messages");
        if (row->showsTime && row->date.value().isValid())
            lines += MessageTime::label(row->date);
        return lines.join(u", "_qs);
    });

    selectable.setBinding([this] { return still.value(); });
}

ShownMessage MessageBubbleModel::shown() const {
    return {*row->message.value(), *conversation.value()};
}

QVariantMap MessageBubbleModel::lineElement() const {
    const auto view = messageLine(shown()).view;
    return view.isEmpty() ? QVariantMap{{"kind", "line"}, {"text", line.value()}} : view;
}

bool MessageBubbleModel::showsAuthor(const ChatMessage& message) const {
    if (own)
        return false;
    return call ? !direct : !row->grouped && (conversation->chat.value().type == u"group" || message.isVyn());
}

QVariantList MessageBubbleModel::elementsOf(const ChatMessage& message) const {
    QVariantList elements;
    if (showsAuthor(message))
        elements.append(QVariantMap{{"kind", "author"}, {"name", message.author.name()}});
    if (message.parentId)
        elements.append(QVariantMap{{"kind", "quote"}, {"messageId", *message.parentId}});
    if (const auto ended = message.callLine(conversation->accountID())) {
        elements.append(QVariantMap{{"kind", "call"},
                                    {"outgoing", ended->outgoing},
                                    {"video", ended->video},
                                    {"label", ended->label},
                                    {"session", message.content.data && message.content.data->sessionId
                                                    ? *message.content.data->sessionId
                                                    : QString()}});
        return elements;
    }

    auto content = messageElements(shown(), conversation->get<MessageDocuments>());
    const auto chips = reactionChips(message, *conversation.value());
    if (direct)
        content.front() =
            QVariantMap{{"kind", "badged"}, {"inner", QVariantList{content.front()}}, {"chips", chips}};
    elements += content;

    if (!direct && !chips.isEmpty())
        elements.append(QVariantMap{{"kind", "reactions"}, {"chips", chips}});
    if (latest)
        elements.append(QVariantMap{{"kind", "receipt"}, {"messageId", message.messageId}});
    return elements;
}

#include "moc_MessageBubbleModel.cpp"
