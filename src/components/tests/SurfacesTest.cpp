#include "Awaiting.h"
#include "Clock.h"
#include "KeyValueStore.h"
#include "ViewTest.h"

#include <QQmlComponent>
#include <QTest>

using namespace Qt::StringLiterals;

namespace {

/// A popup in QML with the id `surface`, and the code that opens it from the button `opener`.
struct Surface {
    const char* qml;
    const char* open;
};

void PrintTo(const Surface& surface, std::ostream* out) {
    *out << surface.qml;
}

const Surface menu{"Menu { %1 id: surface; MenuItem { text: \"Reply\" } MenuItem { text: \"Remove\" } }",
                   "surface.openUnder(opener)"};
const Surface popover{
    "Popover { %1 id: surface; Column { width: 200; height: 100; Button { text: \"Message\" } } }",
    "surface.openAt(opener)"};
const Surface highPopover{"Popover { %1 id: surface; Item { implicitWidth: 200; implicitHeight: 250 } }",
                          "surface.openAt(opener)"};
const Surface confirmation{"Confirmation { %1 id: surface; title: \"Send?\"; action: \"Send\" }",
                           "surface.open()"};
const Surface alert{"Alert { %1 id: surface; title: \"Not sent\"; text: \"Try again. \".repeat(200) }",
                    "surface.open()"};

} // namespace

class SurfacesTest : public ViewTest {
protected:
    /// Shows a page with a popup, and with a focused button that opens it.
    QQuickItem* showOpener(const Surface& surface, const QPoint& place = {}) {
        page = show(uR"(
            Item {
                id: page
                property string done
                width: 400; height: 350
                Component.onCompleted: Theme.reducedMotion = true
                Button { text: "Before" }
                Button { id: opener; x: %3; y: %4; text: "Open"; onClicked: %2 }
                Button { text: "After" }
                %1
            })"_s.arg(QString::fromLatin1(surface.qml).arg(u"objectName: \"surface\";"_s),
                      QString::fromLatin1(surface.open))
                        .arg(place.x())
                        .arg(place.y()));
        page->childItems().at(1)->forceActiveFocus(Qt::TabFocusReason);
        return page;
    }

    bool isOpen() const { return page->findChild<QObject*>(u"surface"_s)->property("opened").toBool(); }
    QString reached() const { return focused() ? focused()->property("text").toString() : QString(); }

    QQuickItem* page = nullptr;
};

TEST_F(SurfacesTest, AMenuCanBeUsedByKeyboardOnly) {
    showOpener({R"(
        Menu {
            %1
            id: menu
            MenuItem { text: "Reply"; onTriggered: page.done = text }
            MenuItem { text: "Edit"; enabled: false }
            MenuSeparator {}
            MenuItem { text: "Remove"; onTriggered: page.done = text }
            Menu {
                title: "Remind me"
                MenuItem { text: "Today"; onTriggered: page.done = text }
                MenuItem { text: "Tomorrow"; onTriggered: page.done = text }
            }
        })",
                "menu.openUnder(opener)"});
    struct Step {
        Qt::Key key;
        const char* reached;
    };
    constexpr Step steps[] = {
        {Qt::Key_Return, ""},        {Qt::Key_Down, "Reply"},   {Qt::Key_Down, "Remove"},
        {Qt::Key_Up, "Reply"},       {Qt::Key_Up, "Remind me"}, {Qt::Key_Down, "Reply"},
        {Qt::Key_R, "Remove"},       {Qt::Key_R, "Remind me"},  {Qt::Key_Right, "Today"},
        {Qt::Key_Left, "Remind me"}, {Qt::Key_Right, "Today"},  {Qt::Key_Down, "Tomorrow"},
        {Qt::Key_Return, "Open"},
    };
    for (const auto& step : steps) {
        if (step.key == Qt::Key_R)
            type(u"r"_s);
        else
            press(step.key);
        EVENTUALLY(reached() == QString::fromLatin1(step.reached)) << reached().toStdString();
    }
    EXPECT_EQ(page->property("done"), u"Tomorrow"_s);

    press(Qt::Key_Return);
    EVENTUALLY(isOpen());
    press(Qt::Key_Up);
    press(Qt::Key_Right);
    EVENTUALLY(reached() == u"Today"_s);
    press(Qt::Key_Escape);
    press(Qt::Key_Escape);
    EVENTUALLY(reached() == u"Open"_s);
}

TEST_F(SurfacesTest, TypingSelectsAMenuRowEvenIfTheMouseIsOverAnother) {
    struct Case {
        const char* typed;
        const char* done;
    };
    for (const auto& [typed, done] :
         {Case{"view r", "View replies"}, Case{"view p", "View profile"}, Case{"viewer", ""}}) {
        showOpener({R"(
            Menu {
                %1
                id: menu
                MenuItem { text: "View profile"; onTriggered: page.done = text }
                MenuItem { text: "View replies"; onTriggered: page.done = text }
                MenuItem { text: "Delete"; onTriggered: page.done = text }
            })",
                    "menu.openUnder(opener)"});
        QTest::mouseMove(&window, {60, 120});
        press(Qt::Key_Return);
        EVENTUALLY(isOpen());
        type(QString::fromLatin1(typed).left(1));
        picture(); // now Qt notices that the mouse is over the last row
        for (const QChar letter : QString::fromLatin1(typed + 1)) {
            if (letter == u' ')
                press(Qt::Key_Space);
            else
                type(letter);
        }
        press(Qt::Key_Return);
        EXPECT_EQ(page->property("done"), QString::fromLatin1(done)) << typed;
        press(Qt::Key_Escape);
        EVENTUALLY(!isOpen());
    }
}

class EverySurfaceTest : public SurfacesTest, public testing::WithParamInterface<Surface> {};

TEST_P(EverySurfaceTest, KeepsTheFocusAndReturnsItWhenItCloses) {
    showOpener(GetParam());
    press(Qt::Key_Return);
    EVENTUALLY(isOpen());
    for (int times = 0; times < 4; ++times) {
        EXPECT_FALSE(page->isAncestorOf(focused())) << reached().toStdString();
        press(Qt::Key_Tab);
    }
    press(Qt::Key_Escape);
    EVENTUALLY(!isOpen());
    EXPECT_EQ(reached(), u"Open"_s);
    EXPECT_TRUE(focused()->property("visualFocus").toBool());
}

TEST_P(EverySurfaceTest, StaysInsideTheWindow) {
    for (const auto place :
         {QPoint(0, 0), QPoint(340, 0), QPoint(0, 318), QPoint(340, 318), QPoint(150, 170)}) {
        showOpener(GetParam(), place);
        press(Qt::Key_Return);
        EVENTUALLY(isOpen());
        const auto* plate =
            page->findChild<QObject*>(u"surface"_s)->property("background").value<QQuickItem*>();
        const auto shown = plate->mapRectToScene(plate->boundingRect());
        EXPECT_TRUE(QRectF(0, 0, 400, 350).contains(shown)) << place.x() << "," << place.y();
        EXPECT_GT(shown.height(), 50);
    }
}

INSTANTIATE_TEST_SUITE_P(Kinds, EverySurfaceTest,
                         testing::Values(menu, popover, highPopover, confirmation, alert));

TEST_F(SurfacesTest, PopupsStayInPlaceWhenTheirControlMoves) {
    for (const auto& surface : {menu, popover}) {
        showOpener(surface, {60, 100});
        press(Qt::Key_Return);
        EVENTUALLY(isOpen());
        const auto* const row = named(QRegularExpression(u"Reply|Message"_s));
        const auto place = row->mapToScene({});
        page->childItems().at(1)->setY(20);
        picture();
        EXPECT_EQ(row->mapToScene({}), place);
    }
}

TEST_F(SurfacesTest, AQuestionFromAMenuReturnsTheFocusToTheButtonThatOpenedTheMenu) {
    showOpener({R"(
        Menu { id: menu; MenuItem { text: "Clear"; onTriggered: question.open() } }
        Confirmation { %1 id: question; title: "Clear?"; action: "Clear" })",
                "menu.openUnder(opener)"});
    press(Qt::Key_Return);
    press(Qt::Key_Down);
    press(Qt::Key_Return);
    EVENTUALLY(isOpen());
    press(Qt::Key_Escape);
    EVENTUALLY(reached() == u"Open"_s);
}

TEST_F(SurfacesTest, TheParentGetsTheFocusBackIfTheItemWasDeleted) {
    page = show(uR"(
        Item {
            width: 400; height: 350
            FocusScope {
                objectName: "chat"
                Keys.onPressed: event => objectName = event.text
                Loader { id: words; focus: true; sourceComponent: TextEdit { focus: true; readOnly: true } }
            }
            Confirmation { id: question; objectName: "surface"; title: "Send?"; action: "Send"; onOpened: words.active = false }
            function ask() { words.item.forceActiveFocus(); question.open(); }
        })"_s);
    QMetaObject::invokeMethod(page, "ask");
    EVENTUALLY(isOpen());
    press(Qt::Key_Escape);
    EVENTUALLY(!isOpen());
    type(u"a"_s);
    EXPECT_EQ(page->childItems().front()->objectName(), u"a"_s);
}

TEST_F(SurfacesTest, ReturnConfirmsUnlessTheActionIsDestructive) {
    for (const bool destructive : {false, true}) {
        showOpener({R"(
            Confirmation {
                %1
                id: question
                title: "Clear the history?"; action: "Clear History"
                onAccepted: page.done += "accepted"
                onRejected: page.done += "rejected"
            })",
                    "question.open()"});
        page->findChild<QObject*>(u"surface"_s)->setProperty("destructive", destructive);
        press(Qt::Key_Return);
        EVENTUALLY(isOpen());
        press(Qt::Key_Return);
        EVENTUALLY(!isOpen());
        EXPECT_EQ(page->property("done"), destructive ? u"rejected"_s : u"accepted"_s);
    }
}

TEST_F(SurfacesTest, ReturnInAFieldPressesTheMainButtonIfItIsEnabled) {
    showOpener({R"(
        Sheet {
            %1
            id: sheet
            title: "Group name"
            contentItem: TextField { focus: true; placeholderText: "Name" }
            buttons: [
                Button { text: "Cancel"; onClicked: sheet.reject() },
                Button { text: "Save"; enabled: sheet.contentItem.text !== ""; onClicked: page.done += "saved" }
            ]
        })",
                "sheet.open()"});
    press(Qt::Key_Return);
    EVENTUALLY(isOpen());
    press(Qt::Key_Return);
    EXPECT_EQ(page->property("done"), QString());
    type(u"Lisbon"_s);
    press(Qt::Key_Return);
    EXPECT_EQ(page->property("done"), u"saved"_s);
    press(Qt::Key_Tab);
    press(Qt::Key_Return);
    EVENTUALLY(!isOpen());
    EXPECT_EQ(page->property("done"), u"saved"_s) << "Return presses the focused button itself.";
}

TEST_F(SurfacesTest, EscapeClosesAMenuBeforeItAsksAboutTheSheetBelow) {
    showOpener({R"(
        Sheet {
            %1
            id: sheet
            closePolicy: Sheet.NoAutoClose
            contentItem: TextField {
                id: field
                focus: true
                Menu { id: menu; MenuItem { text: "Photos" } }
                Keys.onMenuPressed: menu.openUnder(field)
            }
            DiscardQuestion { page: sheet; asks: true }
        })",
                "sheet.open()"});
    press(Qt::Key_Return);
    EVENTUALLY(isOpen());
    press(Qt::Key_Menu);
    EVENTUALLY(named(u"Photos"_s));
    press(Qt::Key_Escape);
    EVENTUALLY(!named(u"Photos"_s));
    EXPECT_EQ(named(u"Discard changes?"_s), nullptr);
    press(Qt::Key_Escape);
    EVENTUALLY(named(u"Discard changes?"_s));
    EXPECT_TRUE(isOpen());
}

TEST_F(SurfacesTest, ButtonsThatDoNotFitSideBySideAreStacked) {
    showOpener({R"(
        Sheet {
            %1
            id: sheet
            contentItem: Item {}
            buttons: [
                Button { text: "Cancel" },
                Button { text: "Remove everything from this computer" }
            ]
        })",
                "sheet.open()"});
    press(Qt::Key_Return);
    EVENTUALLY(isOpen());
    auto* const cancel = named(u"Cancel"_s);
    EVENTUALLY(cancel->mapToScene({}).x() >= 0 &&
               cancel->mapToScene({0, cancel->height()}).y() <=
                   named(QRegularExpression("^Remove"))->mapToScene({}).y());
}

TEST_F(SurfacesTest, ReturnIgnoresBusyAndInvisibleButtons) {
    showOpener({R"(
        Sheet {
            %1
            id: sheet
            property bool sent: false
            contentItem: TextField { focus: true; visible: !sheet.sent }
            buttons: [
                Button { id: send; visible: !sheet.sent; text: "Send"; onClicked: { page.done += "sending "; busy = true } },
                Button { visible: sheet.sent; text: "Done"; onClicked: sheet.accept() }
            ]
        })",
                "sheet.open()"});
    press(Qt::Key_Return);
    EVENTUALLY(isOpen());
    press(Qt::Key_Return);
    press(Qt::Key_Return, Qt::ControlModifier);
    EXPECT_EQ(page->property("done"), u"sending "_s);
    page->findChild<QObject*>(u"surface"_s)->setProperty("sent", true);
    press(Qt::Key_Return);
    EVENTUALLY(!isOpen());
}

TEST_F(SurfacesTest, ATooltipWaitsUntilTheMouseRests) {
    ManualClock clock;
    show(
        u"Item { width: 300; height: 200; Button { objectName: \"search\"; x: 100; y: 100; text: \"Search\"; "
        "Tooltip.text: \"Search in chat\" } "
        "Button { objectName: \"new\"; x: 100; y: 100; width: 150; visible: false; Tooltip.text: \"New\"; "
        "MouseArea { anchors.fill: parent } } }"_s);
    const auto isShown = [this] {
        const auto* bubble = engine.property("tooltipBubble").value<QObject*>();
        return bubble && bubble->property("visible").toBool();
    };
    hover(find(u"search"_s));
    clock.advance(600ms);
    EXPECT_FALSE(isShown());
    clock.advance(200ms);
    EXPECT_TRUE(isShown());
    click(find(u"search"_s));
    EVENTUALLY(!isShown());
    clock.advance(5s);
    EXPECT_FALSE(isShown());

    // A control that appears under a resting mouse shows no tooltip.
    auto* const other = find(u"new"_s);
    other->setVisible(true);
    EVENTUALLY(other->property("hovered").toBool());
    clock.advance(5s);
    EXPECT_FALSE(isShown());
    QTest::mouseMove(&window, QPoint(110, 110));
    EVENTUALLY((clock.advance(1s), isShown()));

    // An item inside the control handles the press.
    QTest::mouseClick(&window, Qt::LeftButton, {}, QPoint(110, 110));
    EVENTUALLY(!isShown());
}

TEST_F(SurfacesTest, OnlyFloatingWindowsHaveTransparentCorners) {
    QQmlComponent component(&engine);
    component.setData("import Vyn\nAppWindow { minimumContentSize: Qt.size(9000, 300) }", QUrl());
    const std::unique_ptr<QObject> object(component.create());
    auto* shown = qobject_cast<QQuickWindow*>(object.get());
    ASSERT_NE(shown, nullptr) << component.errorString().toStdString();
    EXPECT_EQ(shown->minimumWidth(), shown->screen()->availableSize().width());

    shown->setProperty("minimumContentSize", QSizeF(400, 300));
    shown->resize(400, 300);
    shown->show();
    EVENTUALLY(shown->grabWindow().pixelColor(200, 150) == Qt::white);
    // `grabWindow` has no transparency, so transparent areas are black.
    EXPECT_EQ(shown->grabWindow().pixelColor(1, 1), Qt::black);
    shown->showMaximized();
    EVENTUALLY(shown->grabWindow().pixelColor(1, 1) == Qt::white);
}

TEST_F(SurfacesTest, AWindowAsHighAsTheScreenCanBeResized) {
    QQmlComponent component(&engine);
    component.setData("import Vyn\nAppWindow { minimumContentSize: Qt.size(300, 200) }", QUrl());
    const std::unique_ptr<QObject> object(component.create());
    auto* shown = qobject_cast<QQuickWindow*>(object.get());
    shown->resize(400, shown->screen()->availableSize().height());
    shown->show();
    ASSERT_TRUE(QTest::qWaitForWindowExposed(shown));
    const auto shapeAtItsEdge = [&] {
        QTest::mouseMove(shown, QPoint(shown->width() / 2, 100));
        QTest::mouseMove(shown, QPoint(shown->width() - 2, 100));
        return shown->cursor().shape();
    };
    EVENTUALLY(shapeAtItsEdge() == Qt::SizeHorCursor);
    shown->showMaximized();
    EVENTUALLY(shapeAtItsEdge() == Qt::ArrowCursor);
}

TEST_F(SurfacesTest, AWindowIsResizedAroundItsCentre) {
    QQmlComponent component(&engine);
    component.setData("import Vyn\nAppWindow { minimumContentSize: Qt.size(300, 200) }", QUrl());
    const std::unique_ptr<QObject> object(component.create());
    auto* shown = qobject_cast<QQuickWindow*>(object.get());
    EXPECT_EQ(shown->size(), QSize(300, 200));
    shown->show();
    shown->setPosition(200, 200);
    shown->setProperty("size", QSizeF(400, 300));
    EXPECT_EQ(shown->geometry(), QRect(150, 150, 400, 300));
    shown->setProperty("size", QSizeF(9000, 300));
    EXPECT_EQ(shown->geometry().left(), 0);
}

TEST_F(SurfacesTest, RestoresTheSizeAndPositionOfAWindow) {
    QQmlComponent component(&engine);
    component.setData(
        "import Vyn\nAppWindow { minimumContentSize: Qt.size(300, 200); size: Qt.size(400, 300); "
        "settingsKey: 'test'; only: true }",
        QUrl());
    {
        const std::unique_ptr<QObject> object(component.create());
        auto* shown = qobject_cast<QQuickWindow*>(object.get());
        EXPECT_EQ(shown->size(), QSize(400, 300));
        shown->show();
        shown->setGeometry(120, 90, 500, 350);
        EVENTUALLY(KeyValueStore::standard().data("window.test"));
    }
    const std::unique_ptr<QObject> object(component.create());
    auto* shown = qobject_cast<QQuickWindow*>(object.get());
    EXPECT_EQ(shown->geometry(), QRect(120, 90, 500, 350));

    // The size that the program has requested may fill a small screen.
    shown->setProperty("minimumContentSize", QSizeF(300, 9000));
    shown->setProperty("minimumContentSize", QSizeF(300, 200));
    shown->setProperty("size", QSizeF(410, 300));
    EXPECT_EQ(shown->size(), QSize(500, 350));
}

TEST_F(SurfacesTest, APopoverHidesItsArrowIfTheControlMoves) {
    auto* const page = show(R"(
        Item {
            width: 500; height: 400
            function begin() { card.openBeside(picture); }
            Button { id: picture; objectName: "picture"; y: 200; text: "Maya" }
            Popover { id: card; contentItem: Button { text: "Message" } }
        })");
    QMetaObject::invokeMethod(page, "begin");
    EVENTUALLY(named("Message"));
    const std::function<bool(const QQuickItem*)> points = [&](const QQuickItem* item) {
        return item->isVisible() && (QByteArray(item->metaObject()->className()).startsWith("PopoverArrow") ||
                                     std::ranges::any_of(item->childItems(), points));
    };
    EVENTUALLY(points(window.contentItem()));
    find("picture")->setY(150);
    EVENTUALLY(!points(window.contentItem()));
    EXPECT_TRUE(named("Message"));
}

TEST_F(SurfacesTest, TheMouseWheelScrollsAPopupThatCoversAnother) {
    QQmlComponent component(&engine);
    component.setData(R"(
        import QtQuick
        import Vyn
        AppWindow {
            id: window
            minimumContentSize: Qt.size(400, 300)
            property alias scrolled: list.contentY
            function start() {
                sheet.open();
                popover.openAt(opener);
            }
            Item {
                id: opener
                anchors.centerIn: parent
            }
            Sheet {
                id: sheet
            }
            Popover {
                id: popover
                contentItem: ListView {
                    id: list
                    implicitWidth: 200
                    implicitHeight: 100
                    model: 100
                    delegate: Item { implicitHeight: 30 }
                }
            }
        })",
                      QUrl());
    const std::unique_ptr<QObject> object(component.create());
    auto* shown = qobject_cast<QQuickWindow*>(object.get());
    ASSERT_NE(shown, nullptr) << component.errorString().toStdString();
    shown->show();
    EVENTUALLY(shown->grabWindow().pixelColor(200, 100) == Qt::white);
    QMetaObject::invokeMethod(shown, "start");
    ulong time = 1000;
    const QPointF at(200, 230);
    EVENTUALLY([&] {
        QWheelEvent event(at, shown->mapToGlobal(at), {}, {0, -120}, Qt::NoButton, Qt::NoModifier,
                          Qt::NoScrollPhase, false);
        event.setTimestamp(time += 20);
        QCoreApplication::sendEvent(shown, &event);
        return shown->property("scrolled").toDouble() > 0;
    }());
}
