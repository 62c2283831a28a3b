#pragma once

#include <QString>

/// Allows the program's next window to come to the front after a click outside of its windows, such as on a
/// notification or the tray icon. Otherwise, window systems prevent that. `token` is the activation token
/// that some desktops send with the click.
void allowActivation(const QString& token = {});
