#include "WindowMargin.h"
#include "Awaiting.h"

#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickItem>
#include <QQuickWindow>
#include <QTest>
#include <gtest/gtest.h>

TEST(WindowMargin, ChangesTheSizeOfTheContentOnlyOnce) {
    QQuickWindow window;
    WindowMargin margin(window);
    window.setGeometry(200, 200, 300, 200);
    std::vector<qreal> widths;
    QObject::connect(window.contentItem(), &QQuickItem::widthChanged,
                     [&] { widths.push_back(window.contentItem()->width()); });
    const auto place = [&] { return QRectF(window.contentItem()->position(), window.contentItem()->size()); };

    margin.setWidth(60);
    EXPECT_EQ(window.size(), QSize(420, 320));
    EXPECT_EQ(place(), QRectF(60, 60, 300, 200));
    window.show();
    ASSERT_TRUE(QTest::qWaitForWindowExposed(&window));
    widths.clear();
    WindowMargin::place(window, {100, 100, 500, 400});
    QTest::qWait(0);
    EXPECT_EQ(window.geometry(), QRect(40, 40, 620, 520));
    EXPECT_EQ(place(), QRectF(60, 60, 500, 400));
    EXPECT_EQ(widths, std::vector<qreal>{500});

    // Maximises the window in the same way as a desktop.
    margin.setWidth(0);
    EXPECT_EQ(WindowMargin::content(window), QRect(100, 100, 500, 400));
    window.setGeometry(100, 100, 800, 800);
    QTest::qWait(0);
    EXPECT_EQ(place(), QRectF(0, 0, 800, 800));
    margin.setWidth(60);
    QTest::qWait(0);
    EXPECT_EQ(WindowMargin::content(window), QRect(100, 100, 800, 800));
    EXPECT_EQ(place(), QRectF(60, 60, 800, 800));
    EXPECT_EQ(widths, (std::vector<qreal>{500, 800}));
}

TEST(WindowMargin, ReportsTheMouseAfterTheWindowHasMoved) {
    QQuickWindow window;
    const WindowMargin margin(window);
    struct Pointer : QObject {
        bool eventFilter(QObject*, QEvent* event) override {
            if (event->type() == QEvent::MouseMove)
                place = static_cast<QMouseEvent*>(event)->position();
            return false;
        }
        QPointF place;
    } pointer;
    window.installEventFilter(&pointer);
    window.setGeometry(200, 200, 300, 200);
    window.show();
    ASSERT_TRUE(QTest::qWaitForWindowExposed(&window));
    QCursor::setPos(0, 0);
    QCursor::setPos(250, 260);
    QTest::qWait(0);
    EXPECT_EQ(pointer.place, QPointF(50, 60));
    WindowMargin::place(window, {100, 100, 500, 400});
    QTest::qWait(0);
    EXPECT_EQ(pointer.place, QPointF(150, 160));
}

TEST(WindowMargin, IsNotCoveredByMenusAndSheets) {
    QQmlEngine engine;
    engine.addImportPath("qrc:/qt/qml");
    QQmlComponent component(&engine);
    component.setData(R"(import Vyn
        AppWindow {
            visible: true
            size: Qt.size(400, 300)
            Sheet { visible: true }
        })",
                      {});
    const std::unique_ptr<QObject> made(component.create());
    auto* const window = qobject_cast<QQuickWindow*>(made.get());
    ASSERT_TRUE(window) << component.errorString().toStdString();
    auto* const margin = window->findChild<WindowMargin*>();
    const auto* const overlay = window->property("overlay").value<QQuickItem*>();
    for (const int width : {60, 0, 60}) {
        margin->setWidth(width);
        QTest::qWait(0);
        WindowMargin::place(*window, {100, 100, 500 + width, 400});
        QTest::qWait(0);
        EXPECT_EQ(overlay->size(), QSizeF(500 + width, 400));
        EXPECT_EQ(overlay->mapToScene({}), QPointF(width, width));
    }
    // The scrim reaches the edge of the content.
    EVENTUALLY(qGray(window->grabWindow().pixel(65, 250)) < 230);
}
