#include "FileDrag.h"
#include "ViewTest.h"

#include "Awaiting.h"

using FileDragTest = ViewTest;

TEST_F(FileDragTest, NothingIsDraggedFromBelowAPage) {
    show(uR"(
        Item {
            property alias page: page
            width: 500
            height: 400
            Item { objectName: "below"; anchors.fill: parent }
            Sheet {
                id: page
                Item { objectName: "above"; implicitWidth: 100; implicitHeight: 100 }
            }
        })"_qs);
    auto* const view = window.contentItem()->childItems().constFirst();
    auto* const below = view->findChild<QQuickItem*>("below");
    auto* const above = view->findChild<QQuickItem*>("above");
    auto* const page = view->property("page").value<QObject*>();
    EXPECT_FALSE(FileDrag::isCovered(below));

    QMetaObject::invokeMethod(page, "open");
    EVENTUALLY(FileDrag::isCovered(below));
    EXPECT_FALSE(FileDrag::isCovered(above));
    QMetaObject::invokeMethod(page, "close");
    EVENTUALLY(!FileDrag::isCovered(below));
}
