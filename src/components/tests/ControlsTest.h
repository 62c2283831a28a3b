#pragma once

#include "ViewTest.h"

class ControlsTest : public ViewTest {
protected:
    /// Shows a control between two text fields. The page's property `pressed` counts its presses.
    QQuickItem* showBetweenFields(const QString& control) {
        QQuickItem* page = show(QStringLiteral(R"(
            Column {
                property int pressed: 0
                width: 400; height: 400
                TextField { objectName: "before" }
                %1
                TextField { objectName: "after" }
            })")
                                    .arg(control));
        find("before")->forceActiveFocus();
        return page;
    }
};
