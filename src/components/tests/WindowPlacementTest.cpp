#include "Awaiting.h"
#include "ShadowPicture.h"
#include "TestScreen.h"
#include "ViewTest.h"

#include <QPainter>
#include <QQmlComponent>
#include <QScopeGuard>
#include <QTest>

namespace {

class WindowPlacementTest : public ViewTest {
protected:
    /// Activates another window, as if it belonged to another program.
    void workElsewhere() {
        other.show();
        other.requestActivate();
        ASSERT_TRUE(QTest::qWaitForWindowActive(&other));
    }

    QWindow other;
};

} // namespace

TEST_F(WindowPlacementTest, AQuietWindowDoesNotTakeTheFocus) {
    QQmlComponent component(&engine);
    component.setData(
        "import Vyn\nAppWindow { size: Qt.size(400, 300); showsWithoutActivating: true; visible: true }", {});
    const std::unique_ptr<QObject> made(component.create());
    auto& shown = *qobject_cast<QQuickWindow*>(made.get());
    ASSERT_TRUE(QTest::qWaitForWindowExposed(&shown));
    workElsewhere();
    QMetaObject::invokeMethod(&shown, "bringToFront");
    QTest::qWait(0);
    EXPECT_TRUE(other.isActive());
    shown.setProperty("showsWithoutActivating", false);
    QMetaObject::invokeMethod(&shown, "bringToFront");
    EVENTUALLY(shown.isActive());
}

TEST_F(WindowPlacementTest, ADoubleClickLeavesTheNewWindowActive) {
    show("MouseArea { width: 200; height: 200 }");
    QQmlComponent component(&engine);
    component.setData("import Vyn\nAppWindow { size: Qt.size(400, 300); visible: true }", {});
    const std::unique_ptr<QObject> made(component.create());
    auto& shown = *qobject_cast<QQuickWindow*>(made.get());
    // Desktops activate a window when it is clicked.
    const auto click = [&](const QPoint& place) {
        window.requestActivate();
        QTest::mouseClick(&window, Qt::LeftButton, {}, place);
    };
    click({50, 50});
    QMetaObject::invokeMethod(&shown, "bringToFront");
    click({50, 50});
    ASSERT_TRUE(window.isActive());
    EVENTUALLY(shown.isActive());

    // After a click elsewhere, the person is doing something else.
    QMetaObject::invokeMethod(&shown, "bringToFront");
    click({150, 150});
    QTest::qWait(400);
    EXPECT_TRUE(window.isActive());
}

TEST_F(WindowPlacementTest, RestoresTheSizeOfAWindowAfterALargerScale) {
    QQmlComponent component(&engine);
    component.setData("import Vyn\nAppWindow { size: Qt.size(700, 600); visible: true }", {});
    const std::unique_ptr<QObject> made(component.create());
    const auto& shown = *qobject_cast<QQuickWindow*>(made.get());
    const auto before = qScopeGuard([] { scaleScreen(1); });
    // The size is only remembered after a while.
    QTest::qWait(700);
    scaleScreen(1.5);
    EVENTUALLY(shown.size() == shown.screen()->availableSize());
    QTest::qWait(700);
    scaleScreen(1);
    EVENTUALLY(shown.size() == QSize(700, 600));
}

TEST_F(WindowPlacementTest, KeepsItsSizeOnAScreenWithAnotherScale) {
    const SecondScreen second(2);
    QQmlComponent component(&engine);
    component.setData("import Vyn\nAppWindow { size: Qt.size(700, 600); visible: true }", {});
    const std::unique_ptr<QObject> made(component.create());
    auto& shown = *qobject_cast<QQuickWindow*>(made.get());
    // The size is only remembered after a while.
    QTest::qWait(700);
    auto* const first = shown.screen();
    for (auto* const screen : {second.screen(), first}) {
        moveToScreen(shown, *screen);
        EXPECT_NE(shown.size(), QSize(700, 600));
        EVENTUALLY(shown.size() == QSize(700, 600));
        EXPECT_EQ(shown.screen(), screen);
    }
}

TEST_F(WindowPlacementTest, HoldingTheKeysClosesNoOtherWindow) {
    QQmlComponent component(&engine);
    component.setData("import Vyn\nAppWindow { size: Qt.size(400, 300); visible: true }", {});
    const std::unique_ptr<QObject> made(component.create());
    auto& shown = *qobject_cast<QQuickWindow*>(made.get());
    shown.requestActivate();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&shown));
    QTest::simulateEvent(&shown, true, Qt::Key_W, Qt::ControlModifier, {}, true);
    EXPECT_TRUE(shown.isVisible());
    QTest::simulateEvent(&shown, true, Qt::Key_W, Qt::ControlModifier, {}, false);
    EXPECT_FALSE(shown.isVisible());
}

TEST_F(WindowPlacementTest, DelaysAMiddleClickUntilTheWindowIsActive) {
    const auto* const area = show(R"(MouseArea {
        property int clicks: 0
        width: 200
        height: 200
        acceptedButtons: Qt.MiddleButton
        onClicked: ++clicks
    })");
    const auto clicks = [&] { return area->property("clicks").toInt(); };
    const auto before = qgetenv("WAYLAND_DISPLAY");
    qputenv("WAYLAND_DISPLAY", "test");
    const auto after = qScopeGuard([&] {
        if (before.isEmpty())
            qunsetenv("WAYLAND_DISPLAY");
        else
            qputenv("WAYLAND_DISPLAY", before);
    });
    workElsewhere();
    QTest::mouseClick(&window, Qt::MiddleButton, {}, {100, 100});
    EXPECT_EQ(clicks(), 0);
    window.requestActivate();
    EVENTUALLY(clicks() == 1);
    EXPECT_TRUE(window.isActive());
    QTest::mouseClick(&window, Qt::MiddleButton, {}, {100, 100});
    EXPECT_EQ(clicks(), 2);
}

/// The desktop composes the shadow from corners and sides. It has to look like the program's own one.
TEST_F(WindowPlacementTest, TheDesktopDrawsTheSameShadowAsTheProgram) {
    auto* const page = show(R"(Rectangle {
        width: 400
        height: 400
        color: "white"
        Item {
            anchors { fill: parent; margins: 100 }
            Shadow { kind: Shadow.Sheet; radius: 12; hollow: true }
        }
    })");
    const auto drawn = picture().convertToFormat(QImage::Format_RGB32);
    const auto* const shadow = page->findChild<ShadowPicture*>();
    const auto [image, corner, around] = shadow->frame(1);
    QImage composed(drawn.size(), QImage::Format_RGB32);
    composed.fill(Qt::white);
    QPainter painter(&composed);
    const auto outer = QRect(100, 100, 200, 200).marginsAdded(around);
    const int across = image.width() - 2 * corner;
    painter.drawImage(outer.topLeft(), image.copy(0, 0, corner, corner));
    painter.drawImage(QRect(outer.left() + corner, outer.top(), outer.width() - 2 * corner, corner),
                      image.copy(corner, 0, across, corner));
    painter.end();
    for (const QPoint place : {QPoint(100, 95), QPoint(80, 110), QPoint(200, 90), QPoint(102, 101)})
        EXPECT_NEAR(qGray(composed.pixel(place)), qGray(drawn.pixel(place)), 2) << place.x();
    EXPECT_LT(qGray(drawn.pixel(200, 99)), 250);
}
