#pragma once

#include <QString>

/// Adds invisible marks that keep the parts of phone numbers in their order. Between Arabic or Hebrew words,
/// "052 123 4567" would otherwise appear as "4567 123 052".
QString withPhoneNumberMarks(const QString& text);
/// Removes these marks. Other programs couldn't dial a number that contains them.
QString withoutPhoneNumberMarks(QString text);
