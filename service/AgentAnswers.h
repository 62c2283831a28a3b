#pragma once

#include <QString>

namespace service {

/// What a sample agent says to this, in markdown: something that fits the question a little.
QString answerTo(const QString& question);

} // namespace service
