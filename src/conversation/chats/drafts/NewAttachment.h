#pragma once

#include "Attachment.h"
#include "Task.h"

/// Creates files for drafts in a background thread. If the waiting task is cancelled, the file is deleted.
/// Throws an error message for the person.
namespace NewAttachment {

Task<Attachment> copy(QUrl file, std::optional<QString> fileContentType = {});
Task<Attachment> pasted(QImage picture);
Task<Attachment> edited(QImage picture);
/// Creates a file with another function.
Task<Attachment> made(std::function<Attachment()> make);

} // namespace NewAttachment
