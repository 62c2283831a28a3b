#pragma once

#include "Draft.h"

/// A draft that is a recording can be shown as its text, and back again. What is not shown is kept aside in
/// `voiceAlternative`. Each of these gives the new draft, or none when the draft has no such other form.

/// The text that the person last had for this recording.
std::optional<Draft> withKeptTranscript(const Draft& draft);
Draft withTranscript(const Draft& draft, const Attachment& recording, const QString& text);
std::optional<Draft> withRecording(const Draft& draft);
