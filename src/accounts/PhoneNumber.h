#pragma once

#include <QString>
#include <optional>

/// Phone numbers as people write them. Those without a "+" are North American.
namespace PhoneNumber {

/// As the service wants it, such as "+14155550123"; none while it isn't complete.
std::optional<QString> e164(const QString& text);
/// What stands in a field after each change of its text.
QString entry(const QString& text);
QString display(const QString& number);

} // namespace PhoneNumber
