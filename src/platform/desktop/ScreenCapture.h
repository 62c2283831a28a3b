#pragma once

#include "Task.h"

#include <QImage>

/// Lets the person take a screenshot of an area or a window. Returns null if they cancel, and throws if it
/// fails. Cancelling the task ends the selection.
Task<QImage> captureScreen();
