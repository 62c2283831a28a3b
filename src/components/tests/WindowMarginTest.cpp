#include "WindowMargin.h"

#include <QQuickItem>
#include <QQuickWindow>
#include <QTest>
#include <gtest/gtest.h>

TEST(WindowMargin, LiesAroundAContentThatHasOneSizeAtATime) {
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

    // As a desktop does that makes it large.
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
