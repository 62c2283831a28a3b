#pragma once

struct Attachment;
class QUrl;

/// Copies a file for a question to the agent. Throws an error message for the person. Call this in a
/// background thread.
Attachment askAttachment(const QUrl& file);
