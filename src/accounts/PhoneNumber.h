#pragma once

#include <QString>
#include <optional>

/// Phone numbers as people write them. Those without a "+" are North American.
namespace PhoneNumber {

/// Returns the number in the format of the service, such as "+14155550123", or nothing if it is incomplete.
std::optional<QString> e164(const QString& text);
/// Formats a number while it is being typed.
QString entry(const QString& text);
QString display(const QString& number);

} // namespace PhoneNumber
