#pragma once

#include <QString>

/// Window systems keep programs from pushing their windows before the person's eyes. After a click outside of
/// them, on a notification or the tray, this lets the next window that asks come to the front. The desktop
/// may give a token with the click.
void allowActivation(const QString& token = {});
