#include "CallDevicesModel.h"

#include <algorithm>

namespace {

/// Whether the chosen device is missing. The menu then begins with "Unavailable".
bool isDeviceMissing(const std::vector<SoundRoute>& routes, const QString& chosen) {
    return std::ranges::find(routes, chosen, &SoundRoute::id) == routes.end();
}

} // namespace

void CallDevicesModel::begin() {
    cameras.setBinding([this] {
        QStringList names;
        for (const auto& device : devices.value())
            names += device.name;
        return names.isEmpty() ? QStringList(tr("No camera")) : names;
    });
    camera.setBinding([this] {
        const auto& known = devices.value();
        const auto chosen = std::ranges::find(known, call->cameraID.value(), &CallCamera::Device::id);
        return chosen == known.end() ? 0 : int(chosen - known.begin());
    });
    hasCameras.setBinding([this] { return !devices.value().empty(); });
    scope.start(followCameras());

    const auto show = [](ObservedValue<QStringList>& titles, ObservedValue<int>& place,
                         ObservedValue<bool>& any, const ObservedValue<CallAudioRoutes::Routes>& known,
                         const ObservedValue<QString>& chosen) {
        titles.setBinding([&] {
            QStringList names;
            if (isDeviceMissing(known, chosen))
                names += tr("Unavailable");
            for (const auto& route : known.value())
                names += route.name;
            return names;
        });
        place.setBinding([&] {
            const auto& routes = known.value();
            return isDeviceMissing(routes, chosen)
                       ? 0
                       : int(std::ranges::find(routes, chosen.value(), &SoundRoute::id) - routes.begin());
        });
        any.setBinding([&] { return !known.value().empty(); });
    };
    show(microphones, microphone, hasMicrophones, routes.inputs, routes.input);
    show(loudspeakers, loudspeaker, hasLoudspeakers, routes.outputs, routes.output);
}

Task<> CallDevicesModel::followCameras() {
    while (true) {
        devices = co_await CallCamera::devices();
        co_await sleepFor(1s);
    }
}

void CallDevicesModel::chooseCamera(int place) {
    if (place < int(devices.value().size()))
        call->selectCamera(devices.value()[place].id);
}

void CallDevicesModel::chooseMicrophone(int place) {
    choose(routes.inputs, isDeviceMissing(routes.inputs, routes.input) ? place - 1 : place, true);
}

void CallDevicesModel::chooseLoudspeaker(int place) {
    choose(routes.outputs, isDeviceMissing(routes.outputs, routes.output) ? place - 1 : place, false);
}

void CallDevicesModel::choose(const std::vector<SoundRoute>& known, int place, bool input) {
    if (call->ended || place < 0 || place >= int(known.size()))
        return;
    change.begin([this, id = known[place].id, input] { return routes.select(id, input); });
}

#include "moc_CallDevicesModel.cpp"
