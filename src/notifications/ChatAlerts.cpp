#include "ChatAlerts.h"

#include "FaceCodes.h"

#include "APIRequest.h"
#include "AlertResponses.h"
#include "Characters.h"
#include "ChatAlertAction.h"
#include "ChatAlertChanges.h"
#include "ChatDestination.h"
#include "ChatEvents.h"
#include "ChatMessage.h"
#include "ChatReadState.h"
#include "ChatStore.h"
#include "Clock.h"
#include "ComputerSettings.h"
#include "LauncherBadge.h"
#include "LostReply.h"
#include "PendingNotificationActions.h"

namespace {

const QString replyAction = "chat.reply";
const QString readAction = "chat.read";
constexpr int maxBodyLength = 180;
/// The delays before each attempt. The service may announce a message before it can return it.
constexpr std::array<std::chrono::milliseconds, 4> attempts{0ms, 250ms, 1s, 4s};

Task<> waitBefore(std::chrono::milliseconds span) {
    if (span > 0ms)
        co_await sleepFor(span);
}

QString idFor(const QString& conversation) {
    return "chat." + conversation;
}

std::optional<QString> textOf(const QJsonValue& value) {
    return value.isString() ? std::optional(value.toString()) : std::nullopt;
}

/// Returns nothing unless the user has replied to a message or marked it as read.
std::optional<ChatAlertAction> actionOf(const QJsonObject& details, const QString& action,
                                        const QString& text) {
    ChatAlertAction result{.account = details["account"].toString(),
                           .conversation = details["room"].toString(),
                           .message = details["message"].toString()};
    const auto type = details["type"].toString();
    if (result.account.isEmpty() || result.conversation.isEmpty() || result.message.isEmpty() ||
        (type != u"direct" && type != u"group"))
        return std::nullopt;
    if (action == replyAction)
        result.reply = text.trimmed();
    if (action != readAction && result.reply.value_or(QString()).isEmpty())
        return std::nullopt;
    result.snapshot = {.conversationId = result.conversation,
                       .type = type,
                       .assistantId = textOf(details["assistant"]),
                       .lastMessageId = result.message,
                       .historyMembershipId = textOf(details["membership"]),
                       .unreadCount = 1};
    if (details["cleared"].isDouble())
        result.snapshot.historyClearedSeq = details["cleared"].toInteger();
    return result;
}

} // namespace

ChatAlerts::ChatAlerts(Session session)
    : SessionPart(std::move(session))
    , inbox(this->session.get<Inbox>()) {
    connect(&inbox, &Inbox::rowsLoaded, this, &ChatAlerts::update);
    connect(&inbox, &Inbox::notificationsObsolete, this, [](const QString& conversation) {
        DesktopNotifications::shared().withdraw({idFor(conversation)});
    });
    // Also remove the notifications of chats that aren't loaded in the inbox.
    connect(&this->session.get<ChatReadState>(), &ChatReadState::cleared, this, [](bool success) {
        if (success)
            DesktopNotifications::shared().withdrawAll(idFor({}));
    });
    // If the chat isn't loaded in the inbox any more, `update` doesn't notice that it was read.
    connect(&this->session.get<ChatEvents>(), &ChatEvents::received, this, [this](const ChatEvent& event) {
        if (event.type == u"message.read" && event.user == this->session.account.id && event.conversation &&
            !inbox.row(*event.conversation))
            DesktopNotifications::shared().withdraw({idFor(*event.conversation)});
    });
    connect(&DesktopNotifications::shared(), &DesktopNotifications::answered, this, &ChatAlerts::answer);
    connect(&this->session.get<AlertResponses>(), &AlertResponses::replyFailed, this,
            [this](const QString& conversation) { this->session.get<ChatDestination>().open(conversation); });
    unreadChange = inbox.unreadCount.addNotifier([this] { setLauncherBadge(inbox.unreadCount); });
    for (const auto& early : PendingNotificationActions::shared().take())
        answer(early.notification, early.action, early.text);
}

/// Removes the notifications on the screen. Scheduled ones have to appear even if the program has ended, so
/// they stay until `AppStateViewModel::sessionEnded`.
void ChatAlerts::end() {
    unreadChange = {};
    setLauncherBadge(0);
    DesktopNotifications::shared().withdrawAll();
    disconnect(&DesktopNotifications::shared(), nullptr, this, nullptr);
    PendingNotificationActions::shared().collect();
    SessionPart::end();
}

void ChatAlerts::update(const Inbox::Loaded& change) {
    const ChatAlertChanges changes(
        inbox.chats.value(), change,
        {.account = session.account.id, .viewing = session.get<ChatStore>().viewedConversation()});
    QStringList gone;
    for (const auto& conversation : changes.clear)
        gone.append(idFor(conversation));
    if (!gone.isEmpty())
        DesktopNotifications::shared().withdraw(gone);
    // After an outage, many notifications can appear at once. Only the first one makes a sound.
    const auto isFirst = std::make_shared<bool>(true);
    if (!changes.announce.empty() && ComputerSettings().showNotifications)
        for (const auto& chat : changes.announce)
            scope.start(announce(chat, isFirst));
}

Task<> ChatAlerts::announce(Chat chat, std::shared_ptr<bool> isFirst) {
    const auto& preferences = session.get<NotificationPreferences>();
    for (;;) {
        const auto wishes = co_await this->currentPreferences();
        if (!wishes || !co_await allows(chat, *wishes))
            co_return;
        // Check again if the user has changed the preferences during the request.
        if (preferences.saving.value() || preferences.values.value() != wishes)
            continue;
        const auto row = current(chat);
        if (row && ComputerSettings().showNotifications) {
            auto news = notification(*row, session.account.id, wishes->account);
            if (!std::exchange(*isFirst, false))
                news.sound = "";
            DesktopNotifications::shared().show(std::move(news));
        }
        co_return;
    }
}

/// Returns the current preferences. If the service can't be reached, returns the last known ones, if any.
Task<std::optional<NotificationPreferences::Values>> ChatAlerts::currentPreferences() {
    auto& preferences = session.get<NotificationPreferences>();
    for (const auto delay : attempts) {
        co_await waitBefore(delay);
        co_await preferences.waitForChange();
        co_await preferences.refresh();
        if (preferences.values.value() || !session.token())
            break;
    }
    co_return preferences.values.value();
}

Task<bool> ChatAlerts::allows(Chat chat, NotificationPreferences::Values wishes) {
    const auto& reader = session.account.id;
    if (wishes.account.muteAll)
        co_return false;
    if (!inbox.tickles.needsLookup(chat) && !wishes.distinguishesMentions())
        co_return wishes.allows(chat, reader);
    const auto message = co_await lastMessage(chat);
    const auto row = current(chat);
    if (!message || !row || !message->visible() || message->recalled())
        co_return false;
    if (message->content.contentType == u"tickle") {
        inbox.tickles.record(*message, reader);
        inbox.change(chat.conversationId, [this](Chat& row) { row = inbox.tickles.applying(row); });
        co_return false;
    }
    co_return wishes.allows(*row, reader, &*message);
}

Task<std::optional<ChatMessage>> ChatAlerts::lastMessage(Chat chat) {
    for (const auto delay : attempts) {
        co_await waitBefore(delay);
        if (!current(chat))
            break;
        try {
            auto message = co_await session.read<ChatMessage>(
                APIRequest("/messages/" + pathSegment(*chat.lastMessageId), HTTPMethod::get));
            if (message.messageId == chat.lastMessageId && message.conversationId == chat.conversationId)
                co_return message;
            break;
        } catch (const std::exception& failure) {
            if (!isOutage(failure))
                break;
        }
    }
    co_return std::nullopt;
}

std::optional<Chat> ChatAlerts::current(const Chat& chat) const {
    const auto row = inbox.row(chat.conversationId);
    const ChatAlertChanges::Reader reader{.account = session.account.id,
                                          .viewing = session.get<ChatStore>().viewedConversation()};
    const bool isSame = session.token() && row && row->lastMessageId == chat.lastMessageId;
    return isSame && ChatAlertChanges::needsAlert(*row, nullptr, reader) ? row : std::nullopt;
}

DesktopNotification ChatAlerts::notification(const Chat& chat, const QString& account,
                                             const NotificationPreferences::AccountSettings& wishes) {
    QJsonObject details{{"account", account},
                        {"room", chat.conversationId},
                        {"message", chat.lastMessageId.value_or(QString())},
                        {"type", chat.type}};
    if (chat.assistantId)
        details["assistant"] = *chat.assistantId;
    if (chat.historyMembershipId)
        details["membership"] = *chat.historyMembershipId;
    if (chat.historyClearedSeq)
        details["cleared"] = *chat.historyClearedSeq;
    return {
        .id = idFor(chat.conversationId),
        .title = chat.name(),
        .body = wishes.showPreview ? firstCharacters(FaceCodes::plain(chat.preview(account)), maxBodyLength)
                                   : tr("New message"),
        .sound = wishes.soundEnabled && ComputerSettings().playSounds ? "message-new-instant" : "",
        .reply =
            DesktopNotification::Reply{
                .id = replyAction, .title = tr("Reply"), .placeholder = tr("Message"), .send = tr("Send")},
        .actions = {{.id = readAction, .title = tr("Mark as Read")}},
        .details = details};
}

void ChatAlerts::answer(const DesktopNotification& notification, const QString& action, const QString& text) {
    const auto& details = notification.details;
    // Scheduled notifications are stored with this key.
    const auto conversation = details["room"].toString();
    if (details["account"].toString() != session.account.id || conversation.isEmpty())
        return;
    // A click shows the message, even if the notification is that of a reminder.
    if (action.isEmpty()) {
        const auto message = details["message"].toString();
        session.get<ChatDestination>().open(conversation,
                                            message.isEmpty() ? std::nullopt : std::optional(message));
    } else if (const auto wanted = actionOf(details, action, text)) {
        session.get<AlertResponses>().respond(*wanted);
    }
}

#include "moc_ChatAlerts.cpp"
