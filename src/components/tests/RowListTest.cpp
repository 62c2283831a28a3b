#include "Awaiting.h"
#include "ViewTest.h"

#include <QAccessible>
#include <QTest>

using namespace Qt::StringLiterals;

namespace {

/// A list whose rows contain a button, between two other buttons.
class RowListTest : public ViewTest {
protected:
    RowListTest() {
        shown = show(uR"(
            Column {
                id: page
                property string opened
                function put(at, name) { rows.insert(at, { name: name }); }
                function drop(at) { rows.remove(at); }
                function shift(from, to) { rows.move(from, to, 1); }
                Component.onCompleted: {
                    for (let row = 0; row < 50; ++row)
                        put(row, "Row " + row);
                }
                width: 200
                Button { text: "Before" }
                RowList {
                    objectName: "list"
                    width: 200
                    height: 300
                    Accessible.name: "Rows"
                    model: ListModel { id: rows }
                    delegate: PanelRow {
                        id: row
                        required property string name
                        text: name
                        onClicked: page.opened = name
                        implicitHeight: 40
                        Button {
                            x: 160
                            width: 30
                            text: "Delete " + row.name
                            focusPolicy: activeFocus || row.present ? Qt.TabFocus : Qt.NoFocus
                            onClicked: page.drop(row.index)
                        }
                    }
                    footer: Button { text: "More" }
                }
                Button { text: "After" }
            })"_s);
        list = find("list");
    }

    /// Returns the name of the focused button or row, if it is marked.
    QString marked() const {
        if (focused() != list)
            return focused() && focused()->property("visualFocus").toBool() ? focusName() : QString();
        for (int row = 0; row < 60; ++row)
            if (auto* const item = named(u"Row %1"_s.arg(row)); item && item->property("reached").toBool())
                return u"Row %1"_s.arg(row);
        return {};
    }
    void expect(const QString& name, std::initializer_list<int> keys) {
        for (const int key : keys)
            press(key, key == Qt::Key_Backtab ? Qt::ShiftModifier : Qt::NoModifier);
        EXPECT_TRUE(QTest::qWaitFor([&] { return marked() == name; }, 3000))
            << name.toStdString() << " and not " << marked().toStdString();
    }
    template <class... Values>
    void change(const char* function, Values... values) {
        QMetaObject::invokeMethod(shown, function, Q_ARG(QVariant, QVariant::fromValue(values))...);
        picture();
    }

    QQuickItem* shown = nullptr;
    QQuickItem* list = nullptr;
};

} // namespace

TEST_F(RowListTest, ArrowsMoveBetweenRowsAndTabToTheButtonsOfTheCurrentOne) {
    expect("Before", {Qt::Key_Tab});
    expect("Row 0", {Qt::Key_Tab});
    expect("Row 2", {Qt::Key_Down, Qt::Key_Down});
    expect("Delete Row 2", {Qt::Key_Tab});
    expect("More", {Qt::Key_Tab});
    expect("After", {Qt::Key_Tab});
    expect("Row 2", {Qt::Key_Backtab, Qt::Key_Backtab});
    // The arrow keys also work on a button in a row.
    expect("Row 3", {Qt::Key_Tab, Qt::Key_Down});
    expect("Row 49", {Qt::Key_End});
    expect("Row 42", {Qt::Key_PageUp});
    expect("Row 0", {Qt::Key_Home});
    press(Qt::Key_Return);
    EXPECT_EQ(shown->property("opened"), u"Row 0"_s);
}

TEST_F(RowListTest, KeepsTheCurrentRowWhenOthersChange) {
    expect("Row 3", {Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Down, Qt::Key_Down, Qt::Key_Down});
    change("put", 0, u"New"_s);
    expect("Row 3", {});
    change("shift", 0, 20);
    expect("Row 3", {});
    change("shift", 3, 1);
    expect("Row 3", {});
    // The button removes its own row.
    press(Qt::Key_Tab);
    press(Qt::Key_Space);
    expect("Row 1", {});
    while (list->property("count").toInt() > 1)
        change("drop", 0);
    expect("Row 49", {});
}

TEST_F(RowListTest, AClickMarksNoRow) {
    expect("Row 1", {Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Down});
    clickOnce(named("Row 4"));
    EXPECT_EQ(shown->property("opened"), u"Row 4"_s);
    EXPECT_EQ(marked(), "");
    // Return has no effect on a row that isn't marked. The arrow keys continue at that row.
    press(Qt::Key_Return);
    expect("Row 4", {Qt::Key_Down});
    expect("Row 5", {Qt::Key_Down});
}

TEST_F(RowListTest, ScreenReadersFindNoRowsThatAreKeptForReuse) {
    auto* const rows = list->property("rows").value<QQuickItem*>();
    rows->setProperty("reuseItems", true);
    expect("Row 49", {Qt::Key_Tab, Qt::Key_Tab, Qt::Key_End});
    const auto& spoken = *QAccessible::queryAccessibleInterface(rows);
    ASSERT_GT(spoken.childCount(), 0);
    for (int index = 0; index < spoken.childCount(); ++index) {
        auto* const row = spoken.child(index);
        EXPECT_TRUE(static_cast<QQuickItem*>(row->object())->isVisible());
        EXPECT_EQ(spoken.indexOfChild(row), index);
    }
}
