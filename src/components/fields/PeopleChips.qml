import QtQuick
import Vyn

/// The selected people, side by side. Clicking a person removes them from the selection.
ListView {
    id: chips

    /// Rows of `PersonChoice`, or of records derived from it.
    required property RowModelBase people
    property int before: 0
    /// The name of the person who was added last.
    property string newest

    signal removed(string key)

    width: parent ? parent.width : implicitWidth
    implicitHeight: 32
    visible: count > 0
    orientation: ListView.Horizontal
    spacing: Theme.space6
    clip: true
    boundsBehavior: Flickable.StopAtBounds
    highlightMoveDuration: 0
    activeFocusOnTab: true
    keyNavigationEnabled: true
    model: people
    Accessible.role: Accessible.List
    Accessible.name: qsTr("Chosen")
    onActiveFocusChanged: activeFocus && positionViewAtIndex(currentIndex, ListView.Contain)
    // Scroll to a new person, but don't move the list when one is removed.
    onContentWidthChanged: {
        if (count > before)
            positionViewAtEnd();
        before = count;
    }

    // Announced here, because the person's row may have disappeared when the search ended.
    Announcement {
        text: chips.newest === "" ? "" : qsTr("%1 is chosen").arg(chips.newest)
    }

    HorizontalWheel {
        flickable: chips
    }

    delegate: Clickable {
        id: chip

        required property string key
        required property string name
        required property string picture
        required property bool showsVynBadge

        implicitWidth: 32 + title.width + 27
        implicitHeight: 32
        focusPolicy: Qt.NoFocus
        text: qsTr("Remove %1").arg(name)
        opacity: down ? Theme.pressedOpacity : 1
        ListView.onAdd: chips.newest = name
        ListView.onRemove: chips.newest = ""
        onClicked: chips.removed(key)
        Keys.onDeletePressed: chips.removed(key)

        background: Rectangle {
            radius: 16
            color: Theme.quaternary

            FocusRing {
                anchors.margins: 0
                around: 13
                visible: chip.activeFocus
            }
        }

        contentItem: Item {
            LayoutMirroring.enabled: chip.mirrored
            LayoutMirroring.childrenInherit: true

            ProfileAvatar {
                id: face

                anchors.left: parent.left
                anchors.leftMargin: 4
                anchors.verticalCenter: parent.verticalCenter
                size: 24
                name: chip.name
                url: chip.picture
                showsVynBadge: chip.showsVynBadge
                surface: Theme.popover
            }

            Label {
                id: title

                anchors.left: face.right
                anchors.leftMargin: 4
                anchors.verticalCenter: parent.verticalCenter
                width: Math.min(implicitWidth, 128)
                style: Label.Callout
                elide: Text.ElideRight
                text: chip.name
                Accessible.ignored: true
            }

            Icon {
                anchors.right: parent.right
                anchors.rightMargin: 9
                anchors.verticalCenter: parent.verticalCenter
                size: 12
                name: "xmark"
                color: Theme.secondary
            }
        }
    }
}
