#pragma once

#include "Task.h"

#include <QImage>

/// Lets the person take a picture of an area or a window of the screen. Null when they cancelled; throws what
/// to tell them. Cancelling the task takes the question away.
Task<QImage> captureScreen();
