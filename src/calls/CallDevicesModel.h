#pragma once

#include "AsyncAction.h"
#include "Call.h"
#include "CallAudioRoutes.h"
#include "ViewModel.h"

/// The choice of the camera for a call, and of the sound devices for the whole computer.
class CallDevicesModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set only once.
    OBSERVED(Call*, call)

    // The entries of the menus, and the indexes of the chosen ones
    DERIVED(QStringList, cameras)
    DERIVED(int, camera)
    DERIVED(QStringList, microphones)
    DERIVED(int, microphone)
    DERIVED(QStringList, loudspeakers)
    DERIVED(int, loudspeaker)
    DERIVED(bool, hasCameras)
    DERIVED(bool, hasMicrophones)
    DERIVED(bool, hasLoudspeakers)
    /// Changes a sound device of the computer.
    ASYNC_ACTION(change)

public:
    Q_INVOKABLE void chooseCamera(int place);
    Q_INVOKABLE void chooseMicrophone(int place);
    Q_INVOKABLE void chooseLoudspeaker(int place);

protected:
    void begin() override;

private:
    Task<> followCameras();
    void choose(const std::vector<SoundRoute>& routes, int place, bool input);

    CallAudioRoutes routes;
    ObservedValue<std::vector<CallCamera::Device>> devices;
    TaskScope scope;
};
