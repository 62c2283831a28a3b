#pragma once

#include <QLocale>

/// For dates, times and numbers beside texts that are English: in that language, but in the order and with
/// the hours of the person's country. `formats` is the name of the locale that they have chosen for these,
/// such as "de_DE.UTF-8".
QLocale programLocale(const QString& formats);

/// The name from the environment.
QString chosenFormats();
