#include "Awaiting.h"
#include "ViewTest.h"

using namespace Qt::StringLiterals;

namespace {

/// A page with an item for each row of a long list.
class FirstRowsTest : public ViewTest {
protected:
    FirstRowsTest() {
        page = show(uR"(
            PageColumn {
                id: page
                property alias count: rows.count
                function drop(at) { rows.remove(at); }
                function put(at, name) { rows.insert(at, { name: name }); }
                function shown() {
                    return Array.from(column.children).map(row => row.name).filter(name => name);
                }
                width: 200
                height: 300
                ListModel { id: rows }
                Column {
                    id: column
                    Repeater {
                        model: FirstRows {
                            sourceModel: rows
                            missing: page.missing
                        }
                        Item {
                            required property string name
                            width: 100
                            height: 40
                        }
                    }
                }
                Component.onCompleted: {
                    for (let row = 0; row < 1000; ++row)
                        put(row, "Row " + row);
                }
            })"_s);
    }

    QStringList shown() const {
        QVariant names;
        QMetaObject::invokeMethod(page, "shown", Q_RETURN_ARG(QVariant, names));
        return names.toStringList();
    }
    void drop(int row) { QMetaObject::invokeMethod(page, "drop", Q_ARG(QVariant, row)); }
    void put(int row, const QString& name) {
        QMetaObject::invokeMethod(page, "put", Q_ARG(QVariant, row), Q_ARG(QVariant, name));
    }

    QQuickItem* page;
};

TEST_F(FirstRowsTest, GrowWhileThePageIsScrolled) {
    const auto fills = [&] { return page->property("missing").toReal() <= 0; };
    waitUntil(fills);
    EXPECT_LE(shown().size(), 30);

    page->setProperty("contentY", page->property("contentHeight").toReal() - 300);
    waitUntil(fills);
    EXPECT_GT(shown().size(), 20);
    EXPECT_LE(shown().size(), 50);
}

TEST_F(FirstRowsTest, ShowARowThatIsAddedToAShortList) {
    waitUntil([&] { return page->property("missing").toReal() <= 0; });
    const auto count = shown().size();
    while (page->property("count").toInt() > count)
        drop(int(count));
    // All rows are shown, and the page has room for more.
    page->setProperty("height", 900);
    put(int(count), "New");
    EVENTUALLY(shown().size() == count + 1);
}

TEST_F(FirstRowsTest, StayWithoutGapsWhenRowsComeAndGo) {
    for (int count = 0; count < 5; ++count)
        drop(0);
    put(8, "New");
    const auto names = shown();
    ASSERT_GE(names.size(), 10);
    EXPECT_EQ(names.sliced(0, 10), QStringList({"Row 5", "Row 6", "Row 7", "Row 8", "Row 9", "Row 10",
                                                "Row 11", "Row 12", "New", "Row 13"}));
}

} // namespace
