#pragma once

#include "Attachment.h"
#include "Task.h"

/// Makes files for drafts away from the main thread. When the task that waits for one ends early, nothing of
/// the file stays behind. They throw what to tell the person.
namespace NewAttachment {

Task<Attachment> copy(QUrl file, std::optional<QString> fileContentType = {});
Task<Attachment> pasted(QImage picture);
Task<Attachment> edited(QImage picture);
/// By another way.
Task<Attachment> made(std::function<Attachment()> make);

} // namespace NewAttachment
