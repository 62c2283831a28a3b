#pragma once

#include "ChatScreenshot.h"

struct Attachment;

/// A photo of a draft, to be marked up; at most 20 million pixels of it. Throws what to tell the person.
Task<ChatScreenshot> editablePhoto(Attachment photo);
