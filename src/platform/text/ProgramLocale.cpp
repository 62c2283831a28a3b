#include "ProgramLocale.h"

QLocale programLocale(const QString& formats) {
    const QLocale chosen(formats);
    if (chosen.language() == QLocale::C || chosen.language() == QLocale::English)
        return chosen;
    const QLocale english(QLocale::English, chosen.territory());
    if (english.territory() == chosen.territory())
        return english;
    // Nobody has written down how English is written there.
    const bool halvesDays = chosen.timeFormat(QLocale::ShortFormat).contains("AP", Qt::CaseInsensitive);
    return {QLocale::English, halvesDays ? QLocale::World : QLocale::Europe};
}

QString chosenFormats() {
    for (const auto* const name : {"LC_ALL", "LC_TIME"})
        if (const auto value = qEnvironmentVariable(name); !value.isEmpty())
            return value;
    return qEnvironmentVariable("LANG");
}
