#include "GeneralSettingsModel.h"

#include "Defaults.h"
#include "Version.h"

namespace {

const auto alertsKey = QStringLiteral("chatNotifications");
const auto soundKey = QStringLiteral("chatSound");

} // namespace

GeneralSettingsModel::GeneralSettingsModel() {
    alerts = Defaults::standard().value<bool>(alertsKey).value_or(true);
    sound = Defaults::standard().value<bool>(soundKey).value_or(true);
    alertsChange = alerts.addNotifier([this] { Defaults::standard().setValue(alertsKey, alerts.value()); });
    soundChange = sound.addNotifier([this] { Defaults::standard().setValue(soundKey, sound.value()); });
}

QString GeneralSettingsModel::version() const {
    return tr("Version %1 (%2)").arg(programVersion(), buildNumber());
}

#include "moc_GeneralSettingsModel.cpp"
