#pragma once

struct Attachment;
class QUrl;

/// A copy of a file, to go with a question to the agent. Throws what to tell the person. Takes its time.
Attachment askAttachment(const QUrl& file);
