#pragma once

#include "ScreenshotMark.h"
#include "Task.h"

#include <QImage>
#include <QUuid>
#include <stop_token>

/// A picture to mark up: a screenshot or a photo.
struct ChatScreenshot {
    QUuid id = QUuid::createUuid();
    QImage image;
    /// The scale compared to the original, which is less than 1 for a preview.
    double scale = 1;

    /// Returns the picture with the marks in their order. After a crop, marks refer to the cropped picture.
    /// This is slow, and throws `Interrupted` if `stop` is requested.
    QImage render(const std::vector<ScreenshotMark>& marks, const std::stop_token& stop = {}) const;
    /// Returns a smaller version for the editor.
    ChatScreenshot preview() const;
};

/// Renders on another thread.
Task<QImage> applying(std::vector<ScreenshotMark> marks, ChatScreenshot picture);
