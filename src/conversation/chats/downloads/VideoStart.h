#pragma once

#include "Task.h"

#include <QImage>
#include <QUrl>

class RecentChats;

/// Loads the first frame of a video without downloading all of it. Throws if the service doesn't support
/// range requests, or if the loaded parts aren't enough.
Task<QImage> readVideoStart(QUrl video, const RecentChats& account);
