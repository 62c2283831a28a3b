#pragma once

#include <QString>

namespace service {

/// What a sample person said in another language, in English or German. English stays as it is for those who
/// read it; empty for anything else.
QString translated(const QString& text, const QString& language);

} // namespace service
