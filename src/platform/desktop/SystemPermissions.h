#pragma once

#include "Task.h"

#include <QStringList>

/// What this program may do on the computer. The desktop asks nobody on behalf of an ordinary program, so it
/// can only be told by what works. Most of it looks at files: away from the main thread.
namespace SystemPermissions {

enum class State {
    /// There is nothing to try it with, or it is asked for each time.
    unknown,
    refused,
    allowed
};

/// Of the folders together: each one counts that exists.
State reading(const QStringList& folders);
State camera(const QString& devices = "/dev");
State microphone(const QString& devices = "/dev/snd");
/// On the main thread.
State screenCapture();
Task<State> notifications();

} // namespace SystemPermissions

/// The pages of the desktop's own settings that concern this program.
namespace SystemSettings {

enum class Page { camera, microphone, notifications };

/// Whether this desktop has such a page.
bool has(Page page);
void open(Page page);

} // namespace SystemSettings
