#include "Dates.h"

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
