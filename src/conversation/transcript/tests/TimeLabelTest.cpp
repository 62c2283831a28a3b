#include "Clock.h"
#include "DateText.h"
#include "TimeZoneOverride.h"
#include "TranscriptRow.h"
#include "ViewTest.h"

namespace {

class TimeLabelTest : public ViewTest {
protected:
    ManualClock clock;
};

} // namespace

TEST_F(TimeLabelTest, FollowsTheDayAndTheTimeZone) {
    const TimeZoneOverride berlin("Europe/Berlin");
    TranscriptRow row;
    row.date = Clock::date();
    const auto* const label = show("TimeLabel { theme: ChatTheme {} }", {{"row", QVariant::fromValue(&row)}});
    ASSERT_TRUE(label);
    const auto tells = [&](const QString& day, const char* zone) {
        return named(day + ' ' + dateText(row.date, "jmm", QTimeZone(zone))) != nullptr;
    };
    EXPECT_TRUE(tells("Today", "Europe/Berlin"));
    const TimeZoneOverride tokyo("Asia/Tokyo");
    EXPECT_TRUE(tells("Today", "Asia/Tokyo"));
    clock.advance(24h);
    EXPECT_TRUE(tells("Yesterday", "Asia/Tokyo"));
}
