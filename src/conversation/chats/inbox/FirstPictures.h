#pragma once

#include "Task.h"

#include <variant>

class Session;

/// Brings the pictures that a start shows first from the disk into memory, so that they are there with their
/// chats. What isn't on the disk comes later.
Task<std::monostate> readFirstPictures(Session session);
