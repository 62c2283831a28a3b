#pragma once

#include "ScreenshotMark.h"
#include "Task.h"

#include <QImage>
#include <QUuid>
#include <stop_token>

/// A picture to be marked up: a capture of the screen, or a photo.
struct ChatScreenshot {
    QUuid id = QUuid::createUuid();
    QImage image;
    /// How large it is beside the picture that it was made smaller from.
    double scale = 1;

    /// The picture with the marks in their order. Those after a crop are parts of what it has left. Takes its
    /// time; throws `Interrupted` when it was told to stop.
    QImage render(const std::vector<ScreenshotMark>& marks, const std::stop_token& stop = {}) const;
    /// To be looked at while it is marked. Its longer side has 1440 pixels at the most.
    ChatScreenshot preview() const;
};

/// Renders on another thread.
Task<QImage> applying(std::vector<ScreenshotMark> marks, ChatScreenshot picture);
