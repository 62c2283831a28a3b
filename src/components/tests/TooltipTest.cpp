#include "Awaiting.h"
#include "Clock.h"
#include "ViewTest.h"

#include <QTest>

using namespace Qt::StringLiterals;

using TooltipTest = ViewTest;

TEST_F(TooltipTest, ATooltipWaitsUntilTheMouseRests) {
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
