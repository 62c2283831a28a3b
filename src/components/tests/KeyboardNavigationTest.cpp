#include "Awaiting.h"
#include "ViewTest.h"

#include <QAccessible>
#include <QQmlComponent>
#include <QTest>

using namespace Qt::StringLiterals;

/// A window that is used by keyboard only.
class KeyboardNavigationTest : public ViewTest {
protected:
    void open(const QByteArray& content) {
        QQmlComponent component(&engine);
        component.setData("import QtQuick\nimport Vyn\nAppWindow { size: Qt.size(300, 300); visible: true\n" +
                              content + "}",
                          QUrl(u"qrc:/test/Window.qml"_s));
        made.reset(component.create());
        shown = qobject_cast<QQuickWindow*>(made.get());
        ASSERT_TRUE(shown) << component.errorString().toStdString();
        QAccessible::setActive(true); // as if a screen reader had started
        activate(*shown);
    }

    static void activate(QQuickWindow& window) {
        window.requestActivate();
        ASSERT_TRUE(QTest::qWaitForWindowActive(&window));
    }

    QQuickItem* item(const char* name) const { return shown->findChild<QQuickItem*>(QLatin1String(name)); }
    QString reached() const {
        const auto* const item = shown->activeFocusItem();
        return item && item->property("visualFocus").toBool() ? item->objectName() : QString();
    }

    std::unique_ptr<QObject> made;
    QQuickWindow* shown = nullptr;
};

TEST_F(KeyboardNavigationTest, TabContinuesFromAPageThatHasJustOpened) {
    open(R"(
        Button { objectName: "first"; text: "First" }
        FocusScope { objectName: "page"; Button { objectName: "inside"; text: "Inside" } }
        Button { objectName: "last"; text: "Last" })");
    item("page")->forceActiveFocus();
    QTest::keyClick(shown, Qt::Key_Tab);
    EXPECT_EQ(reached(), u"inside"_s);
    item("page")->forceActiveFocus();
    QTest::keyClick(shown, Qt::Key_Backtab, Qt::ShiftModifier);
    EXPECT_EQ(reached(), u"first"_s);
}

TEST_F(KeyboardNavigationTest, TabContinuesFromADisabledButton) {
    open(R"(
        FocusScope {
            Button { text: "Before" }
            Button { objectName: "next"; text: "Next"; onClicked: enabled = false }
            Button { objectName: "last"; text: "Last" }
        })");
    item("next")->forceActiveFocus(Qt::TabFocusReason);
    QTest::keyClick(shown, Qt::Key_Space);
    QTest::keyClick(shown, Qt::Key_Tab);
    EXPECT_EQ(reached(), u"last"_s);
}

TEST_F(KeyboardNavigationTest, RestoresTheFocusRingWhenTheWindowBecomesActive) {
    open(R"(Button { objectName: "button"; text: "Send" })");
    QQuickWindow other;
    other.show();
    for (const auto reason : {Qt::TabFocusReason, Qt::MouseFocusReason}) {
        item("button")->forceActiveFocus(reason);
        const auto before = reached();
        activate(other);
        activate(*shown);
        EXPECT_EQ(shown->activeFocusItem(), item("button"));
        EXPECT_EQ(reached(), before);
    }
}

TEST_F(KeyboardNavigationTest, ScrollsToTheFocusedItemOfAList) {
    open(R"(
        Button { objectName: "first"; text: "First" }
        ListView {
            y: 50; width: 200; height: 100
            model: 100
            delegate: Item { width: 200; height: 40 }
            footer: Item { width: 200; height: 40; Button { objectName: "more"; text: "Load more" } }
        })");
    item("first")->forceActiveFocus(Qt::TabFocusReason);
    QTest::keyClick(shown, Qt::Key_Tab);
    ASSERT_EQ(reached(), u"more"_s);
    EXPECT_LE(item("more")->mapToScene({}).y(), 150);
}

TEST_F(KeyboardNavigationTest, ScrollsToAFocusedTextField) {
    open(R"(
        Button { objectName: "first"; text: "First" }
        Flickable {
            objectName: "page"
            y: 50; width: 200; height: 100; contentHeight: 700
            TextField { objectName: "line"; y: 300; width: 200 }
            TextArea { objectName: "lines"; y: 600; width: 200; text: "1\n2\n3\n4\n5\n6\n7\n8\n9\n10" }
        })");
    item("first")->forceActiveFocus(Qt::TabFocusReason);
    for (const auto* name : {"line", "lines"}) {
        QTest::keyClick(shown, Qt::Key_Tab);
        ASSERT_TRUE(item(name)->hasActiveFocus());
        const auto seen = item(name)->mapRectToItem(item("page"), item(name)->boundingRect());
        EXPECT_LT(seen.top(), 100) << name;
        EXPECT_GT(seen.bottom(), 0) << name;
    }
}

TEST_F(KeyboardNavigationTest, DoesNotScrollWhenAButtonGetsTheFocusBack) {
    for (const auto* away : {"enabled", "visible"}) {
        open(R"(
            ListView {
                id: list; objectName: "list"
                property bool busy: false
                function load() { for (let row = 0; row < 50; ++row) rows.append({}); }
                Component.onCompleted: load()
                width: 200; height: 100
                model: ListModel { id: rows }
                delegate: Item { width: 200; height: 40 }
                footer: Item {
                    width: 200; height: 40
                    Button { objectName: "more"; AWAY: !list.busy; text: "Load more"; onClicked: list.busy = true }
                }
            })"_ba.replace("AWAY", away));
        item("more")->forceActiveFocus(Qt::TabFocusReason);
        QTest::keyClick(shown, Qt::Key_Space);
        QTest::qWait(0);
        QMetaObject::invokeMethod(item("list"), "load");
        const auto place = item("list")->property("contentY");
        item("list")->setProperty("busy", false);
        EVENTUALLY(reached() == u"more"_s);
        EXPECT_EQ(item("list")->property("contentY"), place) << away;
    }
}

TEST_F(KeyboardNavigationTest, MovesTheFocusToANeighbourIfAButtonDisappears) {
    open(R"(
        Button { objectName: "first"; text: "First" }
        Row {
            Button { objectName: "mute"; text: "Mute"; visible: !answer.visible }
            Button { id: answer; objectName: "answer"; text: "Answer"; onClicked: visible = false }
        })");
    item("answer")->forceActiveFocus(Qt::TabFocusReason);
    QTest::keyClick(shown, Qt::Key_Space);
    EVENTUALLY(reached() == u"mute"_s);
}

TEST_F(KeyboardNavigationTest, MovesTheFocusIfADisabledButtonDisappears) {
    open(R"(
        Button { objectName: "far"; text: "Far" }
        Column {
            objectName: "page"
            Column { Button { objectName: "pause"; text: "Pause" } }
            Button { text: "Delete"; kind: Button.Destructive }
            Button { objectName: "retry"; text: "Retry" }
        })");
    item("pause")->forceActiveFocus(Qt::TabFocusReason);
    item("page")->setEnabled(false);
    item("pause")->setVisible(false);
    QTest::qWait(0);
    EXPECT_EQ(reached(), QString());
    item("page")->setEnabled(true);
    EVENTUALLY(reached() == u"retry"_s);
    // The button was only hidden for a moment.
    item("pause")->setVisible(true);
    EXPECT_EQ(reached(), u"pause"_s);
}

TEST_F(KeyboardNavigationTest, MovesTheFocusToTheMainButtonOfASheetUnlessItIsDestructive) {
    for (const auto& [kind, next] : {std::pair{"Accent", u"main"_s}, {"Destructive", u"cancel"_s}}) {
        open(R"(
            Sheet {
                objectName: "sheet"
                contentItem: Item { Button { objectName: "signIn"; text: "Sign in"; onClicked: visible = false } }
                buttons: [
                    Button { objectName: "cancel"; text: "Cancel" },
                    Button { objectName: "main"; text: "Create"; kind: Button.)" +
             QByteArray(kind) + R"( }
                ]
            })");
        QMetaObject::invokeMethod(shown->findChild<QObject*>(u"sheet"_s), "open");
        auto* const button = shown->findChild<QQuickItem*>(u"signIn"_s);
        EVENTUALLY(button->isVisible());
        button->forceActiveFocus(Qt::TabFocusReason);
        QTest::keyClick(shown, Qt::Key_Return);
        EVENTUALLY(reached() == next);
    }
}

TEST_F(KeyboardNavigationTest, ShiftF10IsTheMenuKey) {
    open(R"(Button { objectName: "row"; text: "Hana"; Keys.onMenuPressed: text = "Menu" })");
    item("row")->forceActiveFocus(Qt::TabFocusReason);
    QTest::keyClick(shown, Qt::Key_F10, Qt::ShiftModifier);
    EXPECT_EQ(item("row")->property("text"), u"Menu"_s);
}

/// Returns the name of the innermost item that is focused for screen readers, after that of its parent.
static QString spokenPlace(QQuickItem* item) {
    for (auto* const part : item->childItems())
        if (const auto place = spokenPlace(part); !place.isEmpty())
            return place;
    auto* const spoken = QAccessible::queryAccessibleInterface(item);
    return spoken && spoken->state().focused
               ? spoken->parent()->text(QAccessible::Name) + u": "_s + spoken->text(QAccessible::Name)
               : QString();
}

TEST_F(KeyboardNavigationTest, ScreenReadersFindTheCurrentRowOrSegment) {
    open(R"(
        Column {
            RowList {
                id: list
                objectName: "list"; width: 200; height: 100
                Accessible.name: "Vyns"
                model: ListModel { ListElement { name: "Atlas" } ListElement { name: "Scout" } }
                delegate: PanelRow {
                    required property string name
                    text: name
                }
            }
            SegmentedControl {
                titles: ["👋", "Cloud"]; hints: ["Pebbles", ""]
                Accessible.name: "Faces"
                onActivated: index => currentIndex = index
            }
        })");
    item("list")->forceActiveFocus(Qt::TabFocusReason);
    EVENTUALLY(spokenPlace(shown->contentItem()) == u"Vyns: Atlas"_s);
    const std::pair<Qt::Key, QString> steps[] = {{Qt::Key_Down, u"Vyns: Scout"_s},
                                                 {Qt::Key_Tab, u"Faces: Pebbles"_s},
                                                 {Qt::Key_Right, u"Faces: Cloud"_s}};
    for (const auto& [key, place] : steps) {
        QTest::keyClick(shown, key);
        EXPECT_EQ(spokenPlace(shown->contentItem()), place);
    }
}

TEST_F(KeyboardNavigationTest, PopupsWithoutATitleHaveANameForScreenReaders) {
    open(R"(
        Sheet {
            objectName: "headed"
            contentItem: FocusScope {
                focus: true
                Label { visible: false; text: "Old"; Accessible.role: Accessible.Heading }
                Item { Label { text: "My Vyns"; Accessible.role: Accessible.Heading } }
                Button { focus: true; text: "Done" }
            }
        }
        Button {
            Accessible.name: "Faces"
            Popover { objectName: "bare"; contentItem: Button { focus: true; text: "Smile" } }
        })");
    for (const auto& [name, title] : {std::pair{"headed", u"My Vyns"_s}, {"bare", u"Faces"_s}}) {
        auto* const page = shown->findChild<QObject*>(QLatin1String(name));
        QMetaObject::invokeMethod(page, "open");
        auto* const content = page->property("contentItem").value<QQuickItem*>();
        EVENTUALLY(QAccessible::queryAccessibleInterface(content->parentItem())->text(QAccessible::Name) ==
                   title);
        QMetaObject::invokeMethod(page, "close");
    }
}
