#include "Areas.h"
#include "People.h"

#include <algorithm>

namespace service {

namespace {

struct SettingsChange {
    std::optional<bool> muteAll;
    std::optional<bool> showPreview;
    std::optional<bool> soundEnabled;
};
BOOST_DESCRIBE_STRUCT(SettingsChange, (), (muteAll, showPreview, soundEnabled))

struct CategoryChange {
    QString category;
    QString channel;
    bool enabled;
};
BOOST_DESCRIBE_STRUCT(CategoryChange, (), (category, channel, enabled))

struct Read {
    QString source;
    QString sourceId;
    QString sourceVersion;
};
BOOST_DESCRIBE_STRUCT(Read, (), (source, sourceId, sourceVersion))

struct Bulk {
    QString actionId;
};
BOOST_DESCRIBE_STRUCT(Bulk, (), (actionId))

constexpr const char* categories[]{"messages",     "mentions",        "requests",
                                   "social_likes", "social_comments", "social_mentions"};

NotificationSettings settingsOf(const World& world, const Account& account) {
    if (const auto* settings = world.notificationSettings.find(account.id))
        return *settings;
    NotificationSettings settings{.id = account.id};
    for (const auto* category : categories)
        settings.categories[category]["push"] = true;
    return settings;
}

QJsonObject switches(const NotificationSettings& settings) {
    return {{"mute_all", settings.muteAll},
            {"show_preview", settings.showPreview},
            {"sound_enabled", settings.soundEnabled}};
}

QJsonObject preferences(const NotificationSettings& settings) {
    return {{"preferences", toJson(settings.categories)}};
}

QJsonValue changeSwitches(Service& service, const Call& call) {
    const auto change = call.body<SettingsChange>();
    auto settings = settingsOf(service.world, call.caller);
    settings.muteAll = change.muteAll.value_or(settings.muteAll);
    settings.showPreview = change.showPreview.value_or(settings.showPreview);
    settings.soundEnabled = change.soundEnabled.value_or(settings.soundEnabled);
    return switches(service.world.notificationSettings.add(std::move(settings)));
}

QJsonValue changeCategory(Service& service, const Call& call) {
    const auto change = call.body<CategoryChange>();
    auto settings = settingsOf(service.world, call.caller);
    const auto category = settings.categories.find(change.category);
    if (category == settings.categories.end() || !category->second.contains(change.channel))
        throw Refusal{400, "There is no such category."};
    category->second[change.channel] = change.enabled;
    return preferences(service.world.notificationSettings.add(std::move(settings)));
}

QJsonObject shown(const Service& service, const Notice& notice) {
    QJsonObject shown{
        {"source", notice.source},      {"source_id", notice.subject}, {"source_version", notice.created},
        {"is_read", notice.read},       {"title", notice.title},       {"body", notice.body},
        {"created_at", notice.created}, {"data", toJson(notice.data)}};
    if (notice.chat)
        shown["conversation_id"] = *notice.chat;
    if (!notice.actor)
        return shown;
    const auto& actor = *service.world.accounts.find(*notice.actor);
    QJsonObject interaction{
        {"interaction_type", notice.interaction},
        {"from_user",
         QJsonObject{{"id", actor.id}, {"display_name", actor.name}, {"username", actor.username}}}};
    if (notice.post)
        interaction["reference_id"] = *notice.post;
    if (notice.comment)
        interaction["comment_id"] = *notice.comment;
    shown["interaction"] = interaction;
    return shown;
}

qint64 unread(const std::vector<const Notice*>& notices) {
    return std::ranges::count(notices, false, &Notice::read);
}

QJsonValue inbox(const Service& service, const Call& call) {
    const auto notices = service.notices.of(call.caller.id);
    const int first =
        std::min(call.number("cursor", 0, 0, std::numeric_limits<int>::max()), int(notices.size()));
    const int last = std::min(first + call.number("limit", 30, 1, 100), int(notices.size()));
    QJsonArray items;
    for (int index = first; index < last; ++index)
        items.append(shown(service, *notices[index]));
    QJsonObject page{{"account_id", call.caller.id},
                     {"items", items},
                     {"state_version", service.notices.state(call.caller.id).version},
                     {"unread_count", unread(notices)}};
    if (last < int(notices.size()))
        page["next_cursor"] = QString::number(last);
    return page;
}

QJsonValue markRead(Service& service, const Call& call) {
    const auto read = call.body<Read>();
    const auto notices = service.notices.of(call.caller.id);
    const auto notice = std::ranges::find_if(notices, [&](const auto* notice) {
        return notice->source == read.source && notice->subject == read.sourceId;
    });
    if (notice == notices.end())
        throw Refusal{404, "There is no such notice."};
    // Ignore the request if a newer notice about the same subject has arrived.
    if ((*notice)->created == read.sourceVersion && !(*notice)->read) {
        service.world.notices.edit((*notice)->id).read = true;
        service.notices.changed(call.caller.id);
    }
    auto answer = toJson(read, Keys::snakeCase).toObject();
    answer["account_id"] = call.caller.id;
    answer["success"] = true;
    answer["state_version"] = service.notices.state(call.caller.id).version;
    answer["unread_count"] = unread(notices);
    return answer;
}

QJsonValue changeAll(Service& service, const Call& call, const QString& action) {
    const auto id = call.body<Bulk>().actionId;
    auto state = service.notices.state(call.caller.id);
    if (state.lastAction != id) {
        for (const auto* notice : service.notices.of(call.caller.id))
            if (action == "clear")
                service.world.notices.remove(QString(notice->id));
            else
                service.world.notices.edit(notice->id).read = true;
        state = service.notices.changed(call.caller.id, id);
    }
    return QJsonObject{{"account_id", call.caller.id},
                       {"action_id", id},
                       {"action", action},
                       {"state_version", state.version},
                       {"success", true}};
}

} // namespace

void serveNotifications(Service& service) {
    auto& api = service.api;
    api.route("GET", "/notifications/settings",
              [&](const Call& call) { return switches(settingsOf(service.world, call.caller)); });
    api.route("PATCH", "/notifications/settings",
              [&](const Call& call) { return changeSwitches(service, call); });
    api.route("GET", "/notifications/categories",
              [&](const Call& call) { return preferences(settingsOf(service.world, call.caller)); });
    api.route("PATCH", "/notifications/categories",
              [&](const Call& call) { return changeCategory(service, call); });
    api.route("GET", "/notifications/inbox", [&](const Call& call) { return inbox(service, call); });
    api.route("POST", "/notifications/inbox/read", [&](const Call& call) { return markRead(service, call); });
    api.route("POST", "/notifications/inbox/mark-read",
              [&](const Call& call) { return changeAll(service, call, "mark_read"); });
    api.route("POST", "/notifications/inbox/clear",
              [&](const Call& call) { return changeAll(service, call, "clear"); });
}

} // namespace service
