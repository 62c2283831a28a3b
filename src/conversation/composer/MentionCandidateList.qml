import QtQuick
import Vyn

/// The people whom the mention that is being typed can refer to.
Column {
    id: list

    required property MentionCandidates candidates
    /// The field in which the mention is typed.
    readonly property Item field: Window.activeFocusItem

    signal chosen

    spacing: Theme.space2
    Accessible.role: Accessible.List
    Accessible.name: qsTr("Mention")
    Component.onDestruction: ScreenReader.follow(field)

    Repeater {
        model: list.candidates.rows

        Item {
            id: row

            required property int index
            required property string name
            required property string username
            readonly property bool selected: index === list.candidates.selected

            function choose() {
                list.chosen();
                list.candidates.choose(index); // This deletes the row.
            }

            width: list.width
            height: 30
            onSelectedChanged: selected && ScreenReader.follow(row)
            Accessible.role: Accessible.ListItem
            Accessible.name: username ? qsTr("%1, %2").arg(name).arg(username) : name
            Accessible.selected: selected
            Accessible.focusable: true
            Accessible.focused: selected
            Accessible.onPressAction: choose()

            Rectangle {
                anchors.fill: parent
                radius: Theme.menuRowRadius
                color: row.selected ? Theme.menuRowHover : pointer.containsMouse ? Theme.rowHover : "transparent"
            }

            Label {
                id: title

                x: Theme.space6
                width: Math.min(implicitWidth, parent.width - 2 * x)
                height: parent.height
                verticalAlignment: Text.AlignVCenter
                elide: Text.ElideRight
                text: row.name
                Accessible.ignored: true
            }

            Label {
                anchors.left: title.right
                anchors.leftMargin: Theme.space12
                anchors.right: parent.right
                anchors.rightMargin: Theme.space6
                height: parent.height
                verticalAlignment: Text.AlignVCenter
                horizontalAlignment: Text.AlignRight
                elide: Text.ElideRight
                style: Label.Callout
                color: Theme.secondary
                text: row.username
                Accessible.ignored: true
            }

            MouseArea {
                id: pointer

                anchors.fill: parent
                hoverEnabled: true
                onClicked: row.choose()
            }
        }
    }
}
