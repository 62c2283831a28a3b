#include "NotificationPreferences.h"

#include "APIRequest.h"
#include "Chat.h"
#include "ChatMessage.h"
#include "NetworkError.h"

#include <QScopeGuard>
#include <algorithm>

namespace {

using Choice = NotificationPreferences::Choice;

const QString settingsPath = "/notifications/settings";
const QString categoriesPath = "/notifications/categories";
const QString push = "push";

QStringList categoriesOf(Choice choice) {
    switch (choice) {
    case Choice::mute:
        return {};
    case Choice::chats:
        return {"messages", "mentions", "requests"};
    case Choice::likes:
        return {"social_likes"};
    case Choice::comments:
        return {"social_comments"};
    case Choice::mentions:
        return {"social_mentions"};
    }
    return {};
}

/// Returns nothing if the service doesn't mention the category.
std::optional<bool> state(const NotificationPreferences::Categories& categories, const QString& category) {
    const auto channels = categories.preferences.find(category);
    if (channels == categories.preferences.end())
        return std::nullopt;
    const auto channel = channels->second.find(push);
    return channel == channels->second.end() ? std::nullopt : std::optional(channel->second);
}

bool confirms(const NotificationPreferences::Values& values, Choice choice, bool enabled) {
    return values.enabled(choice) == enabled &&
           std::ranges::all_of(categoriesOf(choice), [&](const QString& category) {
               return state(values.categories, category) == enabled;
           });
}

} // namespace

bool NotificationPreferences::Values::allows(const QString& category) const {
    return !account.muteAll && state(categories, category).value_or(true);
}

bool NotificationPreferences::Values::allows(const Chat& chat, const QString& reader,
                                             const ChatMessage* message) const {
    const auto& request = chat.messageRequest;
    if (request && request->recipientId == reader && request->status == u"pending")
        return allows("requests");
    const bool isMentioned = message && message->mentions &&
                             std::ranges::find(*message->mentions, reader, &ChatMessage::Mention::userId) !=
                                 message->mentions->end();
    return allows(isMentioned ? "mentions" : "messages");
}

bool NotificationPreferences::Values::distinguishesMentions() const {
    return allows("messages") != allows("mentions");
}

bool NotificationPreferences::Values::enabled(Choice choice) const {
    return choice == Choice::mute
               ? account.muteAll
               : std::ranges::any_of(categoriesOf(choice), [this](const QString& category) {
                     return state(categories, category).value_or(true);
                 });
}

QString NotificationPreferences::titleOf(Choice choice) {
    switch (choice) {
    case Choice::mute:
        return tr("Mute all");
    case Choice::chats:
        return tr("Chat notifications");
    case Choice::likes:
        return tr("Feed likes");
    case Choice::comments:
        return tr("Feed comments");
    case Choice::mentions:
        return tr("Feed mentions");
    }
    return {};
}

/// A running request would keep the session alive.
void NotificationPreferences::end() {
    pending.cancel();
    SessionPart::end();
}

Task<> NotificationPreferences::refresh() {
    if (!session.token() || saving.value())
        co_return;
    if (!pending)
        pending = SharedTask(update());
    const auto joined = pending;
    co_await joined.value();
}

Task<std::monostate> NotificationPreferences::update() {
    loading = true;
    const auto finished = qScopeGuard([this] {
        loading = false;
        pending = {};
    });
    try {
        const auto read = co_await this->read();
        if (session.token()) {
            values = read;
            failed = false;
        }
    } catch (const std::exception& error) {
        failed = true;
        log.error("Notification settings read failed. Code %1", codeOf(error));
    }
    co_return {};
}

Task<NotificationPreferences::Values> NotificationPreferences::read() const {
    const SharedTask account(session.read<AccountSettings>(APIRequest(settingsPath, HTTPMethod::get)));
    const SharedTask categories(session.read<Categories>(APIRequest(categoriesPath, HTTPMethod::get)));
    Values values{.account = co_await account.value()};
    values.categories = co_await categories.value();
    co_return values;
}

Task<> NotificationPreferences::waitForChange() {
    if (saving.value())
        co_await saved;
}

Task<> NotificationPreferences::save(Choice choice, bool enabled) {
    if (!session.token() || saving.value() || !values.value())
        co_return;
    saving = choice;
    saved = {};
    const auto finished = qScopeGuard([this] {
        saving = std::nullopt;
        saved.resolve({});
    });
    // If a click on a switch has also activated the window, the settings are being reloaded.
    if (const auto reading = pending)
        co_await reading.value();
    try {
        const auto changed = co_await write(choice, enabled, *values.value());
        if (!confirms(changed, choice, enabled))
            throw NetworkError(NetworkError::Kind::invalidResponse);
        values = changed;
        failed = false;
        co_return;
    } catch (const std::exception& error) {
        log.error("Notification settings save failed. Code %1", codeOf(error));
    }
    // Some of the change may have been saved, so load the current values. Keep the old ones until then,
    // because the page would jump without them.
    std::optional<Values> now;
    try {
        now = co_await read();
    } catch (const std::exception&) {
        // `failed` already reports the failed change.
    }
    values = now;
    failed = true;
}

Task<NotificationPreferences::Values> NotificationPreferences::write(Choice choice, bool enabled,
                                                                     Values previous) const {
    if (choice == Choice::mute)
        previous.account = co_await session.read<AccountSettings>(
            APIRequest(settingsPath, HTTPMethod::patch).json({{"mute_all", enabled}}));
    for (const auto& category : categoriesOf(choice))
        previous.categories = co_await session.read<Categories>(
            APIRequest(categoriesPath, HTTPMethod::patch)
                .json({{"category", category}, {"channel", push}, {"enabled", enabled}}));
    co_return previous;
}

#include "moc_NotificationPreferences.cpp"
