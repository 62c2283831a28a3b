import QtQuick
import Vyn

/// Tells for a moment that somebody was nudged.
Popover {
    id: page

    required property MessagePages pages
    required property TickleModel tickle

    function begin() {
        openBeside(pages.row.sender);
    }

    padding: Theme.space10
    modal: false
    focus: false
    onClosed: destroy()

    Timer {
        running: page.opened
        interval: 3000
        onTriggered: page.close()
    }

    contentItem: Row {
        spacing: Theme.space8

        Label {
            anchors.verticalCenter: parent.verticalCenter
            text: qsTr("You tickled %1").arg(page.tickle.name)
        }

        Button {
            visible: page.tickle.canRecall
            text: qsTr("Recall")
            onClicked: {
                page.close();
                page.tickle.recall();
            }
        }
    }
}
