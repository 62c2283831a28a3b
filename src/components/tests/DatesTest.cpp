#include "Awaiting.h"
#include "DateFieldModel.h"
#include "MonthGridModel.h"
#include "TimeZoneOverride.h"
#include "ViewTest.h"

#include <QSignalSpy>
#include <gmock/gmock.h>

using namespace Qt::StringLiterals;

namespace {

/// Sets the time zone and the locale of the person.
class Place {
public:
    Place(const char* zone, const QLocale& locale)
        : zone(zone) {
        QLocale::setDefault(locale);
    }
    ~Place() { QLocale::setDefault(locale); }

private:
    TimeZoneOverride zone;
    QLocale locale;
};

const QLocale american(QLocale::English, QLocale::UnitedStates);
const QLocale german(QLocale::German, QLocale::Germany);

} // namespace

class DatesTest : public ViewTest {
protected:
    static QString value(QQuickItem* field) {
        return field->property("value").toDateTime().toString(Qt::ISODate);
    }

    /// Shows a field that accepts every edited value.
    QQuickItem* showField(const QDateTime& value, const QString& more = {}) {
        return show(uR"(
            DateField {
                id: field
                width: 300
                Component.onCompleted: forceActiveFocus(Qt.TabFocusReason)
                onEdited: wanted => field.value = wanted
                %1
            })"_s.arg(more),
                    {{u"value"_s, value}});
    }
};

TEST_F(DatesTest, ADateIsTypedInTheOrderOfTheLocale) {
    {
        const Place place("Europe/Berlin", german);
        QQuickItem* field = showField(QDateTime(QDate(2026, 11, 18), QTime(12, 34)));
        type(u"31122027"_s);
        type(u"1805"_s);
        EXPECT_EQ(value(field), u"2027-12-31T18:05:00"_s);
    }
    {
        const Place place("America/New_York", american);
        QQuickItem* field = showField(QDateTime(QDate(2026, 11, 18), QTime(12, 34)));
        type(u"d"_s); // December
        press(Qt::Key_Right);
        type(u"9"_s); // complete, because no day has a second digit after 9
        type(u"2027"_s);
        type(u"705p"_s);
        EXPECT_EQ(value(field), u"2027-12-09T19:05:00"_s);
    }
}

TEST_F(DatesTest, AClickAppliesTypedDigitsFirst) {
    const Place place("Europe/Berlin", german);
    auto* const sheet = show(uR"(
        Item {
            width: 300; height: 300
            property date day
            property date saved
            property Sheet sheet: Sheet {
                contentItem: DateField { focus: true; value: day; onEdited: wanted => day = wanted }
                buttons: Button { text: "Save"; onClicked: saved = day }
            }
        })"_s,
                             {{u"day"_s, QDateTime(QDate(2026, 11, 18), QTime(12, 34))}});
    QMetaObject::invokeMethod(sheet->property("sheet").value<QObject*>(), "open");
    EVENTUALLY(focused() && focused()->property("showsDate").toBool());
    type(u"2"_s); // another digit may follow
    click(named(u"Save"_s));
    EXPECT_EQ(sheet->property("saved").toDateTime().date(), QDate(2026, 11, 2));
}

TEST_F(DatesTest, ArrowKeysChangeTheCurrentPart) {
    const Place place("Europe/Berlin", german);
    QQuickItem* field = showField(QDateTime(QDate(2026, 1, 31), QTime(23, 59)));
    press(Qt::Key_Right);
    press(Qt::Key_Up);
    EXPECT_EQ(value(field), u"2026-02-28T23:59:00"_s);
    press(Qt::Key_Up);
    EXPECT_EQ(value(field), u"2026-03-31T23:59:00"_s) << "A short month doesn't lose the day.";
    press(Qt::Key_Left);
    press(Qt::Key_Up);
    EXPECT_EQ(value(field), u"2026-03-01T23:59:00"_s);
    for (int times = 0; times < 4; ++times)
        press(Qt::Key_Right);
    press(Qt::Key_Up);
    EXPECT_EQ(value(field), u"2026-03-01T23:00:00"_s);
}

TEST_F(DatesTest, AUtcTimeIsNotConvertedToLocalTime) {
    const Place place("America/New_York", american);
    QQuickItem* field =
        showField(QDateTime(QDate(2001, 1, 1), QTime(7, 45), Qt::UTC), u"utc: true; showsDate: false"_s);
    type(u"930"_s);
    EXPECT_EQ(field->property("value").toDateTime().toUTC().time(), QTime(9, 30));
}

TEST_F(DatesTest, UsesTheNextTimeIfTheClocksSkipOne) {
    const Place place("America/Sao_Paulo", american);
    // That day began at one o'clock.
    EXPECT_EQ(momentOf(QDate(2018, 11, 4), QTime(0, 0)).time(), QTime(1, 0));
    EXPECT_EQ(momentOf(QDate(2018, 11, 4), QTime(0, 0)).date(), QDate(2018, 11, 4));
    EXPECT_EQ(momentOf(QDate(2018, 11, 5), QTime(0, 0)).time(), QTime(0, 0));

    MonthGridModel month;
    month.month = QDate(2018, 11, 1).startOfDay();
    ASSERT_EQ(month.days.rowCount(), 4 + 30);
    for (int place = 4; place < month.days.rowCount(); ++place) {
        EXPECT_EQ(month.days.at(place).number, QString::number(place - 3));
        EXPECT_EQ(month.dayAt(place).date(), QDate(2018, 11, place - 3));
    }
}

struct Week {
    QLocale locale;
    const char* weekdays;
    int emptyPlaces;
};

TEST_F(DatesTest, AMonthBeginsWithTheFirstWeekdayOfTheLocale) {
    for (const auto& week : {Week{american, "SMTWTFS", 2}, Week{german, "MDMDFSS", 1}}) {
        const Place place("UTC", week.locale);
        MonthGridModel month;
        month.month = QDate(2026, 12, 25).startOfDay();
        EXPECT_EQ(month.weekdays.value().join(QString()), QLatin1String(week.weekdays));
        EXPECT_EQ(month.days.rowCount(), week.emptyPlaces + 31);
        EXPECT_EQ(month.days.at(week.emptyPlaces).number, u"1"_s);
    }
}

/// In New York, the chosen time is already on the next day in UTC. In Auckland, the start of a day is still
/// on the previous one.
TEST_F(DatesTest, ADayCanBeSelectedByKeyboard) {
    for (const char* zone : {"America/New_York", "Pacific/Auckland"}) {
        const Place place(zone, american);
        QQuickItem* grid = show(uR"(
            MonthGrid {
                property string done
                onMonthWanted: day => month = day
                onPicked: day => done = Qt.formatDate(day, "yyyy-MM-dd")
                TextField { placeholderText: "Before" }
            })"_s,
                                {{u"month"_s, QDate(2026, 11, 1).startOfDay()},
                                 {u"chosen"_s, QDateTime(QDate(2026, 11, 28), QTime(23, 0))},
                                 {u"last"_s, QDate(2026, 12, 5).startOfDay()}});
        named(u"Before"_s)->forceActiveFocus();
        press(Qt::Key_Tab);
        EXPECT_EQ(focusName(), u"Nov 28, 2026"_s);
        press(Qt::Key_Right);
        EXPECT_EQ(focusName(), u"Nov 29, 2026"_s);
        press(Qt::Key_Down);
        EXPECT_EQ(focusName(), u"Dec 5, 2026"_s) << "Later days can't be reached.";
        press(Qt::Key_PageUp);
        press(Qt::Key_Up);
        EXPECT_EQ(focusName(), u"Oct 29, 2026"_s);
        press(Qt::Key_Return);
        EXPECT_EQ(grid->property("done"), u"2026-10-29"_s);
    }
}

TEST_F(DatesTest, AFieldOpensACalendarToSelectADay) {
    const Place place("America/New_York", american);
    // In UTC this is the next day.
    QQuickItem* field = showField(QDateTime(QDate(2026, 11, 18), QTime(19, 0)));
    window.resize(400, 400);
    press(Qt::Key_Space);
    EXPECT_EQ(focusName(), u"Nov 18, 2026"_s);
    press(Qt::Key_Down);
    press(Qt::Key_Return);
    EXPECT_EQ(value(field), u"2026-11-25T19:00:00"_s);
    EXPECT_EQ(focused(), field);
}
