#pragma once

#include <QLocale>

/// Returns the locale for dates, times and numbers. It is English, like all texts, but has the order and the
/// hours of the person's country. `formats` is the name of their locale for these, such as "de_DE.UTF-8".
QLocale programLocale(const QString& formats);

/// Returns the name of that locale from the environment.
QString chosenFormats();

/// Sets the default locale to `programLocale`. No English locale has all formats of another country, so the
/// functions below provide the others.
void useFormats(const QString& formats);

Qt::DayOfWeek firstDayOfWeek();

/// The 12-hour or 24-hour clock. The value is its letter in a Unicode skeleton.
enum class HourCycle : char { OfLocale = 'j', TwiceTwelve = 'h', TwentyFour = 'H' };
/// Sets the choice in the desktop's settings, which takes precedence over the country's format.
void chooseHours(HourCycle hours);
/// Can be used in bindings.
HourCycle hourCycle();
