#pragma once

#include <QLocale>

/// For dates, times and numbers beside texts that are English: in that language, but in the order and with
/// the hours of the person's country. `formats` is the name of the locale that they have chosen for these,
/// such as "de_DE.UTF-8".
QLocale programLocale(const QString& formats);

/// The name from the environment.
QString chosenFormats();

/// From now on the whole program writes dates, times and numbers so. No English has all habits of a country:
/// those below stand beside the default locale.
void useFormats(const QString& formats);

Qt::DayOfWeek firstDayOfWeek();

/// How hours are counted, as the letter that stands for them in a Unicode skeleton.
enum class HoursOfDay : char { OfLocale = 'j', TwiceTwelve = 'h', TwentyFour = 'H' };
/// A choice for all programs of the desktop goes before the country's habit.
void chooseHours(HoursOfDay hours);
/// Bindings follow it.
HoursOfDay hoursOfDay();
