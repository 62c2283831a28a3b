#pragma once

#include "ChatScreenshot.h"

struct Attachment;

/// Loads a photo of a draft for the editor, reduced if it is very large. Throws an error message for the
/// user.
Task<ChatScreenshot> editablePhoto(Attachment photo);
