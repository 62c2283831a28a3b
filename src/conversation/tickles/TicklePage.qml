import QtQuick
import Vyn

/// Briefly shows that a person was nudged.
Popover {
    id: page

    required property TickleModel model
    required property string name
    /// The id of the nudge, or empty if it can't be recalled.
    required property string tickle
    /// The picture of the person who was nudged.
    required property Item sender

    function begin() {
        openBeside(sender);
    }

    padding: Theme.space10
    modal: false
    focus: false

    Timer {
        running: page.opened
        interval: 3000
        onTriggered: page.close()
    }

    contentItem: Row {
        spacing: Theme.space8

        OutcomeText {
            anchors.verticalCenter: parent.verticalCenter
            text: qsTr("You tickled %1").arg(page.name)
        }

        Button {
            visible: page.tickle !== ""
            text: qsTr("Recall")
            onClicked: {
                page.close();
                page.model.recall(page.tickle);
            }
        }
    }
}
