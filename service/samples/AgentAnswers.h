#pragma once

#include <QString>

namespace service {

/// What a sample agent says to this, in markdown: something that fits the question a little.
QString answerTo(const QString& question);
/// What it says to somebody who calls, whose words it doesn't know: something else each time.
QString answerInCall(size_t time);

} // namespace service
