import QtQuick
import Vyn

/// A file in the window of the library.
Item {
    id: row

    required property int index
    required property string file
    required property string name
    required property string savedBy
    required property string amount
    required property string date
    required property bool isPublic
    required property bool manageable
    required property string link
    required property WindowFile dragged
    property bool chosen: false
    property bool focused: false
    /// An action is running for the file.
    property bool busy: false

    signal clicked
    signal opened
    /// Emitted to open the menu below `control`, or at the mouse if that is null.
    signal menuWanted(Item control)

    implicitHeight: 50
    onFocusedChanged: focused && ScreenReader.follow(row)
    Accessible.role: Accessible.ListItem
    Accessible.name: name
    Accessible.description: [savedBy, amount, date, ...(isPublic ? [qsTr("Anyone with the link")] : [])].join(", ")
    Accessible.selectable: true
    Accessible.selected: chosen
    Accessible.focusable: true
    Accessible.focused: focused
    Accessible.onPressAction: clicked()

    Rectangle {
        anchors.fill: parent
        radius: Theme.listRowRadius
        color: row.chosen ? Theme.chatOpen : area.containsMouse ? Theme.rowHover : "transparent"

        FocusRing {
            anchors.margins: 1
            around: Theme.listRowRadius - 4
            visible: row.focused
        }
    }

    MouseArea {
        id: area

        anchors.fill: parent
        acceptedButtons: Qt.LeftButton | Qt.RightButton
        hoverEnabled: true
        onClicked: mouse => {
            row.clicked();
            if (mouse.button === Qt.RightButton)
                row.menuWanted(null);
        }
        onDoubleClicked: mouse => mouse.button === Qt.LeftButton && row.opened()
    }

    DraggableFile {
        file: row.dragged
    }

    LibraryFileLabel {
        anchors.left: parent.left
        anchors.leftMargin: Theme.space10
        anchors.right: details.left
        anchors.rightMargin: Theme.space12
        anchors.verticalCenter: parent.verticalCenter
        name: row.name
        savedBy: row.savedBy
    }

    Row {
        id: details

        anchors.right: parent.right
        anchors.rightMargin: Theme.space10
        anchors.verticalCenter: parent.verticalCenter
        spacing: Theme.space12

        Icon {
            anchors.verticalCenter: parent.verticalCenter
            size: 16
            visible: row.isPublic
            name: "link"
            color: Theme.secondary
            Accessible.ignored: true

            HoverHandler {
                id: resting
            }

            Tooltip.text: resting.hovered ? qsTr("Anyone with the link") : ""
        }

        FixedWidthNumber {
            anchors.verticalCenter: parent.verticalCenter
            color: Theme.secondary
            text: row.amount
            Accessible.ignored: true
        }

        Label {
            anchors.verticalCenter: parent.verticalCenter
            width: 105
            style: Label.Callout
            horizontalAlignment: Text.AlignRight
            elide: Text.ElideRight
            color: Theme.secondary
            text: row.date
            Accessible.ignored: true
        }

        Item {
            anchors.verticalCenter: parent.verticalCenter
            width: 26
            height: 26

            Spinner {
                anchors.centerIn: parent
                visible: row.busy
            }

            RoundButton {
                id: more

                size: 26
                glass: false
                visible: !row.busy
                focusPolicy: Qt.NoFocus
                icon.name: "ellipsis.circle"
                icon.color: Theme.secondary
                text: qsTr("Actions for %1").arg(row.name)
                onClicked: {
                    row.clicked();
                    row.menuWanted(more);
                }
            }
        }
    }
}
