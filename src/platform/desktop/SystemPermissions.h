#pragma once

#include "Task.h"

#include <QStringList>

/// What this program may do on the computer. Desktops don't ask for permission on behalf of ordinary
/// programs, so these functions check what works. Most of them read files: don't call them on the main
/// thread.
namespace SystemPermissions {

enum class State {
    /// There is no device or folder to check, or the desktop asks each time.
    unknown,
    refused,
    allowed
};

/// Returns whether all of these folders that exist can be read.
State reading(const QStringList& folders);
State camera(const QString& devices = "/dev");
State microphone(const QString& devices = "/dev/snd");
/// Call this on the main thread.
State screenCapture();
Task<State> notifications();

} // namespace SystemPermissions

/// The pages for this program in the desktop's settings.
namespace SystemSettings {

enum class Page { camera, microphone, notifications };

bool has(Page page);
void open(Page page);

} // namespace SystemSettings
