#pragma once

#include "Task.h"

#include <QImage>
#include <QUrl>

class RecentChats;

/// A video's first picture, without the whole of it being fetched. Throws when the service doesn't give parts
/// of files, or when these aren't enough.
Task<QImage> readVideoStart(QUrl video, const RecentChats& account);
