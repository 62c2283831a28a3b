#include "Areas.h"
#include "Service.h"

namespace service {

namespace {

struct SettingsChange {
    std::optional<std::map<QString, QString>> appSettings;
    std::optional<bool> showOnlineStatus;
    std::optional<bool> showLastSeen;
    std::optional<bool> showReadReceipts;
    std::optional<bool> allowModelTraining;
    std::optional<QString> primaryAssistantId;
};
BOOST_DESCRIBE_STRUCT(SettingsChange, (),
                      (appSettings, showOnlineStatus, showLastSeen, showReadReceipts, allowModelTraining,
                       primaryAssistantId))

Settings settingsOf(const World& world, const Account& account) {
    const auto* settings = world.settings.find(account.id);
    return settings ? *settings : Settings{.id = account.id};
}

QJsonObject appSettings(const Settings& settings) {
    return {{"app_settings", toJson(settings.app)}, {"app_settings_revision", settings.appRevision}};
}

QJsonObject answer(const Settings& settings) {
    auto answer = appSettings(settings);
    answer["show_online_status"] = settings.showOnlineStatus;
    answer["show_last_seen"] = settings.showLastSeen;
    answer["show_read_receipts"] = settings.showReadReceipts;
    answer["allow_model_training"] = settings.allowModelTraining;
    if (settings.primaryAssistantId)
        answer["primary_assistant_id"] = *settings.primaryAssistantId;
    return answer;
}

/// Makes the main agent visible to its owner's contacts.
void showMainAgent(Service& service, const Account& owner, const QString& assistant) {
    const auto agent = std::ranges::find_if(service.world.accounts, [&](const auto& entry) {
        return entry.second.assistant == assistant && entry.second.owner == owner.id;
    });
    if (agent == service.world.accounts.end())
        throw Refusal{404, "There is no such agent."};
    auto discovery = service.contacts.discovery(agent->second);
    if (discovery.visibility == 0) {
        discovery.visibility = 2;
        service.world.discoveries.add(discovery);
    }
}

QJsonValue change(Service& service, const Call& call) {
    const auto change = call.body<SettingsChange>();
    if (change.primaryAssistantId)
        showMainAgent(service, call.caller, *change.primaryAssistantId);
    auto settings = settingsOf(service.world, call.caller);
    settings.showOnlineStatus = change.showOnlineStatus.value_or(settings.showOnlineStatus);
    settings.showLastSeen = change.showLastSeen.value_or(settings.showLastSeen);
    settings.showReadReceipts = change.showReadReceipts.value_or(settings.showReadReceipts);
    settings.allowModelTraining = change.allowModelTraining.value_or(settings.allowModelTraining);
    if (change.primaryAssistantId)
        settings.primaryAssistantId = change.primaryAssistantId;
    if (change.appSettings) {
        for (const auto& [name, value] : *change.appSettings)
            settings.app[name] = value;
        ++settings.appRevision;
        auto event = appSettings(settings);
        event["user_id"] = call.caller.id;
        service.hub.sendEvent({call.caller.id}, "app_settings.changed", event);
    }
    const auto& changed = service.world.settings.add(std::move(settings));
    if (change.showOnlineStatus)
        service.hub.presenceChanged(call.caller.id);
    return answer(changed);
}

} // namespace

void serveSettings(Service& service) {
    service.api.route("GET", "/users/me/settings",
                      [&](const Call& call) { return answer(settingsOf(service.world, call.caller)); });
    service.api.route("PATCH", "/users/me/settings", [&](const Call& call) { return change(service, call); });
}

} // namespace service
