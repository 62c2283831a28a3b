#pragma once

#include "Attempt.h"
#include "Call.h"
#include "CallAudioRoutes.h"
#include "ViewModel.h"

/// The camera of a call, and the sound of the whole computer.
class CallDevicesModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Stays as it is.
    OBSERVED(Call*, call)

    // As they stand in the menus, with the place of the chosen one
    DERIVED(QStringList, cameras)
    DERIVED(int, camera)
    DERIVED(QStringList, microphones)
    DERIVED(int, microphone)
    DERIVED(QStringList, loudspeakers)
    DERIVED(int, loudspeaker)
    DERIVED(bool, hasCameras)
    DERIVED(bool, hasMicrophones)
    DERIVED(bool, hasLoudspeakers)
    /// A change of the computer's sound.
    ATTEMPT(change)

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
