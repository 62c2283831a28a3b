#include "Dates.h"
#include "DateText.h"
#include "Observed.h"
#include "ProgramLocale.h"
#include "RelativeTime.h"

#include <QScopeGuard>
#include <gtest/gtest.h>

TEST(Dates, ReadIsoTexts) {
    const QDateTime whole(QDate(2025, 1, 31), QTime(9, 30), Qt::UTC);
    const struct {
        const char* text;
        std::optional<QDateTime> date;
    } cases[] = {
        {"2025-01-31T09:30:00Z", whole},
        {"2025-01-31T09:30:00.1Z", whole.addMSecs(100)},
        {"2025-01-31T09:30:00.123999999Z", whole.addMSecs(123)},
        {"2025-01-31T11:30:00+02:00", whole},
        {"2025-01-31T04:00:00.000-0530", whole},
        {"2025-02-31T09:30:00Z", {}},
        {"2025-01-31T25:30:00Z", {}},
        {"2025-01-31T09:30:00", {}},
        {"2025-01-31T09:30:00.Z", {}},
        {"2025-01-31 09:30:00Z", {}},
        {"2025-01-31T09:30:00Zx", {}},
        {"2025-01-31", {}},
        {"", {}},
    };
    for (const auto& [text, date] : cases)
        EXPECT_EQ(dateFromIso(QString(text)), date) << text;
}

TEST(Dates, AreDescribedRelativeToNow) {
    using namespace std::chrono_literals;
    const auto now = QDateTime::fromSecsSinceEpoch(1700000000);
    const std::pair<std::chrono::seconds, const char*> cases[] = {
        {-90s, "now"},           {59s, "now"},
        {60s, "1 min. ago"},     {59min, "59 min. ago"},
        {119min, "1 hr. ago"},   {47h, "1 day ago"},
        {48h, "2 days ago"},     {24h * 13, "1 wk. ago"},
        {24h * 60, "2 mo. ago"}, {24h * 800, "2 yr. ago"}};
    for (const auto& [span, text] : cases)
        EXPECT_EQ(timeAgo(now.addSecs(-span.count()), now, QLocale("en_US")), text);
    EXPECT_EQ(timeAgo(now.addSecs(-3600), now, QLocale("de_DE")), "vor 1 Std.");
    auto plain = QLocale::c();
    plain.setNumberOptions(QLocale::DefaultNumberOptions);
    EXPECT_EQ(timeAgo(now.addDays(-1), now, plain), "1 day ago");
}

TEST(ProgramLocale, IsEnglishWithTheFormatsOfTheCountry) {
    const QDateTime date({2027, 1, 5}, {18, 3});
    const std::pair<const char*, const char*> cases[] = {{"en_US.UTF-8", "1/5/27 6:03 PM"},
                                                         {"de_DE.UTF-8", "05/01/2027 18:03"},
                                                         {"fr_FR", "05/01/2027 18:03"},
                                                         {"sv_SE.UTF-8", "2027-01-05 18:03"},
                                                         {"hi_IN", "05/01/27 6:03 PM"}};
    for (const auto& [formats, text] : cases) {
        const auto locale = programLocale(formats);
        EXPECT_EQ(locale.toString(date, QLocale::ShortFormat), text) << formats;
        EXPECT_EQ(locale.monthName(1), "January") << formats;
    }
}

TEST(ProgramLocale, KeepsFormatsThatNoEnglishLocaleHas) {
    const auto restore = qScopeGuard([before = QLocale()] {
        useFormats("C");
        QLocale::setDefault(before);
    });
    const QDateTime evening({2027, 1, 5}, {18, 3}, Qt::UTC);
    const auto time = [&] { return dateText(evening, "jmm", QTimeZone::utc()).replace(QChar(0x202f), ' '); };
    const std::tuple<const char*, Qt::DayOfWeek, const char*> cases[] = {
        {"ar_EG.UTF-8", Qt::Saturday, "6:03 pm"}, {"ja_JP.UTF-8", Qt::Sunday, "18:03"},
        {"pt_BR.UTF-8", Qt::Sunday, "18:03"},     {"fr_CA.UTF-8", Qt::Sunday, "18:03"},
        {"de_DE.UTF-8", Qt::Monday, "18:03"},     {"en_US.UTF-8", Qt::Sunday, "6:03 PM"},
    };
    for (const auto& [formats, first, text] : cases) {
        useFormats(formats);
        EXPECT_EQ(firstDayOfWeek(), first) << formats;
        EXPECT_EQ(time(), text) << formats;
    }

    ObservedValue<QString> shown;
    shown.setBinding(time);
    chooseHours(HourCycle::TwentyFour);
    EXPECT_EQ(shown.value(), "18:03");
    chooseHours(HourCycle::OfLocale);
    EXPECT_EQ(shown.value(), "6:03 PM");
}
