#pragma once

#include "CallCamera.h"
#include "Observed.h"

#include <functional>

/// The own picture in a call: it is turned on and off, and may come from another camera.
class OwnCamera : public QObject {
    Q_OBJECT
public:
    /// `isWanted` tells whether the call goes on, and can have pictures.
    explicit OwnCamera(std::function<bool()> isWanted);

    /// Null while it is off.
    ObservedValue<CallCamera*> running;
    /// The one that was chosen for this call; empty for the first.
    ObservedValue<QString> id;
    ObservedValue<bool> starting;

    // Neither does anything while it starts.
    void toggle();
    void select(const QString& device);
    void stop();

Q_SIGNALS:
    /// Something went wrong, or was put right: then the text is empty.
    void noticed(const QString& text);

private:
    void start();
    Task<> open();
    void lose();

    const std::function<bool()> isWanted;
    std::shared_ptr<CallCamera> held;
    TaskScope scope;
};
