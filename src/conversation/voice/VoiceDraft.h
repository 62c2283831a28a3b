#pragma once

#include "Draft.h"

/// A draft with a recording can be converted to text, and back again. The hidden form is kept in
/// `voiceAlternative`. These functions return the new draft, or nothing if it has no other form.

/// Restores the text that the user had for this recording.
std::optional<Draft> withKeptTranscript(const Draft& draft);
Draft withTranscript(const Draft& draft, const Attachment& recording, const QString& text);
std::optional<Draft> withRecording(const Draft& draft);
