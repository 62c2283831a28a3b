#pragma once

#include <QList>
#include <QRect>

/// Where the windows stand that the person sees on an X11 desktop, with their title bars and without their
/// shadows; the one in front first. In device pixels.
QList<QRect> screenWindows();
