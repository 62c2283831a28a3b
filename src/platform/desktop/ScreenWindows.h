#pragma once

#include <QList>
#include <QRect>

/// The windows that are visible on an X11 desktop, from front to back, in device pixels. They include title
/// bars, but no shadows.
QList<QRect> screenWindows();
