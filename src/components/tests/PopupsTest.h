#pragma once

#include "Awaiting.h"
#include "ViewTest.h"

/// A popup in QML with the id `popup`, and the code that opens it from the button `opener`.
struct Popup {
    const char* qml;
    const char* open;
};

inline void PrintTo(const Popup& popup, std::ostream* out) {
    *out << popup.qml;
}

class PopupsTest : public ViewTest {
protected:
    /// Shows a page with a popup, and with a focused button that opens it.
    QQuickItem* showOpener(const Popup& popup, const QPoint& place = {}) {
        page = show(QStringLiteral(R"(
            Item {
                id: page
                property string done
                width: 400; height: 350
                Component.onCompleted: Theme.reducedMotion = true
                Button { text: "Before" }
                Button { id: opener; x: %3; y: %4; text: "Open"; onClicked: %2 }
                Button { text: "After" }
                %1
            })")
                        .arg(QString::fromLatin1(popup.qml).arg(QStringLiteral("objectName: \"popup\";")),
                             QString::fromLatin1(popup.open))
                        .arg(place.x())
                        .arg(place.y()));
        page->childItems().at(1)->forceActiveFocus(Qt::TabFocusReason);
        return page;
    }

    bool isOpen() const { return page->findChild<QObject*>("popup")->property("opened").toBool(); }
    QString reached() const { return focused() ? focused()->property("text").toString() : QString(); }

    QQuickItem* page = nullptr;
};
