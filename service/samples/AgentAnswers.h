#pragma once

#include <QString>

namespace service {

/// Returns the answer of a sample agent in Markdown, chosen by words in the question.
QString answerTo(const QString& question);
/// Returns the answer of a sample agent in a call, where it doesn't understand the question. `time` counts
/// the answers, so that they differ.
QString answerInCall(size_t time);

} // namespace service
