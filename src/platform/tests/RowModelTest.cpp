#include "RowModel.h"

#include <QAbstractItemModelTester>
#include <QDateTime>
#include <QPointer>
#include <QQmlComponent>
#include <QQmlContext>
#include <QQmlEngine>
#include <QQuickItem>
#include <QQuickView>
#include <QTest>
#include <gtest/gtest.h>
#include <random>

namespace {

struct Letter {
    QString id;
    int value = 0;
    QString title;
};
BOOST_DESCRIBE_STRUCT(Letter, (), (id, value, title))
using Letters = RowModel<Letter, &Letter::id>;

/// One row for each letter of the text.
std::vector<Letter> letters(const QString& text, int value = 0) {
    std::vector<Letter> rows;
    for (const auto letter : text)
        rows.push_back({.id = letter, .value = value, .title = letter});
    return rows;
}

/// Records the signals of a model, and applies them like a view.
class ModelRecorder {
public:
    explicit ModelRecorder(Letters& model)
        : model(model) {
        QObject::connect(&model, &Letters::rowsRemoved, &context, [this](auto, int first, int last) {
            told += QStringLiteral("-%1,%2 ").arg(first).arg(last);
            shown.remove(first, last - first + 1);
        });
        QObject::connect(&model, &Letters::rowsInserted, &context, [this](auto, int first, int last) {
            told += QStringLiteral("+%1,%2 ").arg(first).arg(last);
            for (int row = first; row <= last; ++row)
                shown.insert(row, this->model.at(row).id);
        });
        QObject::connect(&model, &Letters::rowsMoved, &context, [this](auto, int from, int, auto, int to) {
            told += QStringLiteral("%1>%2 ").arg(from).arg(to);
            const auto row = shown.mid(from, 1);
            shown.remove(from, 1).insert(to > from ? to - 1 : to, row);
        });
        QObject::connect(&model, &Letters::dataChanged, &context,
                         [this](const QModelIndex& first, const QModelIndex&, const QList<int>& roles) {
                             told += QStringLiteral("~%1").arg(first.row());
                             for (const int role : roles)
                                 told += ' ' + this->model.roleNames()[role];
                             told += ' ';
                         });
    }
    QString take() { return std::exchange(told, {}).trimmed(); }

    QString shown;

private:
    Letters& model;
    QString told;
    QObject context;
};

enum class Mood { calm, glad };

struct Detail {
    QString name;
    bool operator==(const Detail&) const = default;
};
BOOST_DESCRIBE_STRUCT(Detail, (), (name))

struct Rich {
    qint64 id = 0;
    QString text;
    bool flag = false;
    double factor = 0;
    QDateTime date;
    QUrl link;
    QStringList names;
    Mood mood = Mood::calm;
    std::optional<QString> missing;
    std::optional<int> present;
    std::vector<Detail> details;
    QObject* object = nullptr;
};
BOOST_DESCRIBE_STRUCT(Rich, (),
                      (id, text, flag, factor, date, link, names, mood, missing, present, details, object))
using RichRows = RowModel<Rich, &Rich::id>;

class Screen : public QObject {
    Q_OBJECT
    ROWS(RichRows, rows)
};

} // namespace

TEST(RowModel, SignalsOnlyDifferences) {
    const struct {
        const char *from, *to, *told;
    } cases[] = {
        {"", "abc", "+0,2"},         {"abc", "", "-0,2"},         {"abc", "abc", ""},
        {"abc", "abcde", "+3,4"},    {"abc", "xyabc", "+0,1"},    {"abcdef", "bcf", "-3,4 -0,0"},
        {"abcdef", "fabcde", "5>0"}, {"abcdef", "bcdefa", "0>6"}, {"abcdef", "xcabfy", "-3,4 2>0 +0,0 +5,5"},
        {"abc", "xyz", "-0,2 +0,2"}, {"abc", "abab", "-2,2"},
    };
    for (const auto& [from, to, told] : cases) {
        Letters model;
        model.set(letters(from));
        ModelRecorder recorder(model);
        model.set(letters(to));
        EXPECT_EQ(recorder.take(), told) << from << " to " << to;
    }
}

TEST(RowModel, SignalsTheRolesThatHaveChanged) {
    Letters model;
    model.set(letters("abc"));
    ModelRecorder recorder(model);
    auto rows = letters("abc");
    rows[1].title = "B";
    rows[1].value = 2;
    rows[2].value = 3;
    model.set(rows);
    EXPECT_EQ(recorder.take(), "~1 value title ~2 value");
    EXPECT_EQ(model.at(1).title, "B");
    EXPECT_EQ(model.indexOf("c"), 2);
    EXPECT_EQ(model.indexOf("x"), -1);
}

TEST(RowModel, KeepsViewsInSyncThroughAnyChange) {
    std::mt19937 random(1);
    Letters model;
    const QAbstractItemModelTester tester(&model, QAbstractItemModelTester::FailureReportingMode::Fatal);
    ModelRecorder recorder(model);
    for (int round = 0; round < 2000; ++round) {
        QString text = "abcdefghijkl";
        std::ranges::shuffle(text, random);
        text.truncate(qsizetype(random() % 13));
        model.set(letters(text, round % 3));
        ASSERT_EQ(recorder.shown, text);
        ASSERT_EQ(model.count, text.size());
        for (int row = 0; row < text.size(); ++row)
            ASSERT_EQ(model.at(row).value, round % 3);
    }
}

TEST(RowModel, KeepsThePositionOfAListView) {
    Letters model;
    std::vector<Letter> rows;
    for (int number = 100; number < 200; ++number)
        rows.push_back({.id = QString::number(number)});
    model.set(rows);

    QQuickView window;
    window.engine()->rootContext()->setContextProperty("rows", &model);
    QQmlComponent component(window.engine());
    component.setData(R"(
        import QtQuick
        ListView {
            property int made
            width: 100; height: 100
            model: rows
            delegate: Item { required property string id; width: 100; height: 10; Component.onCompleted: ++ListView.view.made }
        })",
                      {});
    window.setContent({}, &component, component.create());
    window.show();
    ASSERT_TRUE(QTest::qWaitForWindowExposed(&window));
    auto* list = window.rootObject();
    const auto firstShown = [&] {
        QQuickItem* item = nullptr;
        QMetaObject::invokeMethod(list, "itemAt", Q_RETURN_ARG(QQuickItem*, item), Q_ARG(qreal, 0),
                                  Q_ARG(qreal, list->property("contentY").toReal() + 1));
        return item ? item->property("id").toString() : QString();
    };
    list->setProperty("contentY", 500);
    ASSERT_EQ(firstShown(), "150");

    // Add older rows, remove some, move the last one to the front, and add newer ones.
    const int made = list->property("made").toInt();
    const auto expectSamePlace = [&] {
        model.set(rows);
        QMetaObject::invokeMethod(list, "forceLayout");
        EXPECT_EQ(firstShown(), "150");
        EXPECT_EQ(list->property("made"), made);
    };
    for (int number = 99; number >= 50; --number)
        rows.insert(rows.begin(), {.id = QString::number(number)});
    expectSamePlace();
    rows.erase(rows.begin() + 3, rows.begin() + 20);
    expectSamePlace();
    std::ranges::rotate(rows, rows.end() - 1);
    expectSamePlace();
    for (int number = 200; number < 250; ++number)
        rows.push_back({.id = QString::number(number)});
    expectSamePlace();
}

TEST(RowModel, ConvertsFieldsToTypesOfQml) {
    QPointer object(new QObject);
    object->setObjectName("mine");
    Screen screen;
    screen.rows.set({{.id = 9007199254740991,
                      .text = "ä",
                      .factor = 0.5,
                      .date = QDateTime(QDate(2025, 1, 31), QTime(9, 30), Qt::UTC),
                      .link = QUrl("https://example.com/"),
                      .names = {"a", "b"},
                      .mood = Mood::glad,
                      .present = 3,
                      .details = {{"first"}, {"second"}},
                      .object = object}});
    QQmlEngine engine;
    QQmlComponent component(&engine);
    component.setData(R"(
        import QtQml
        import Vyn
        Instantiator {
            id: list
            required property QtObject screen
            readonly property RowModelBase rows: screen.rows
            readonly property int count: rows.count
            property string seen
            model: rows
            delegate: QtObject {
                required property real id
                required property string text
                required property bool flag
                required property real factor
                required property date date
                required property url link
                required property list<string> names
                required property int mood
                required property var missing
                required property int present
                required property var details
                required property QtObject object
                Component.onCompleted: list.seen = [id, text, flag, factor, date.getTime(), link, names.join("+"),
                    mood, missing === undefined, present, details[1].name, object.objectName].join(" ")
            }
        })",
                      {});
    const std::unique_ptr<QObject> list(
        component.createWithInitialProperties({{"screen", QVariant::fromValue<QObject*>(&screen)}}));
    ASSERT_TRUE(list) << component.errorString().toStdString();
    EXPECT_EQ(list->property("seen"),
              "9007199254740991 ä false 0.5 1738315800000 https://example.com/ a+b 1 true 3 second mine");
    EXPECT_EQ(list->property("count"), 1);
    screen.rows.set({});
    EXPECT_EQ(list->property("count"), 0);
    // The engine must not take ownership of an object in a row.
    engine.collectGarbage();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_TRUE(object);
    delete object;
}

#include "RowModelTest.moc"
