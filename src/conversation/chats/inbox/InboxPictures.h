#pragma once

#include "Task.h"

#include <variant>

class Session;

/// Loads the pictures that are visible after the start from the disk into memory, so that they appear
/// together with their chats. Pictures that aren't on the disk are loaded later.
Task<std::monostate> preloadInboxPictures(Session session);
