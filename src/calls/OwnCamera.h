#pragma once

#include "CallCamera.h"
#include "Observed.h"

#include <functional>

/// Controls the user's own camera in a call.
class OwnCamera : public QObject {
    Q_OBJECT
public:
    /// `isWanted` returns whether the call is still running and can have video.
    explicit OwnCamera(std::function<bool()> isWanted);

    /// Null while it is off.
    ObservedValue<CallCamera*> running;
    /// The id of the camera that was chosen for this call; empty for the first one.
    ObservedValue<QString> id;
    ObservedValue<bool> starting;

    // `toggle` and `select` do nothing while the camera is starting.
    void toggle();
    void select(const QString& device);
    void stop();

Q_SIGNALS:
    /// Emitted with an error message, or with an empty text when the last one is outdated.
    void noticed(const QString& text);

private:
    void start();
    Task<> open();
    void handleDisconnect();

    const std::function<bool()> isWanted;
    std::shared_ptr<CallCamera> held;
    TaskScope scope;
};
