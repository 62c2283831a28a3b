import QtQuick
import Vyn

/// A row in the list of contacts.
ListRow {
    id: row

    required property string name
    required property string detail
    required property string date
    required property string picture
    required property bool showsVynBadge
    required property bool starred
    required property profileSubject subject
    required property ChatStore chats
    /// The search text, which is marked in the row.
    required property string term
    /// The person's page is open.
    required property bool selected
    /// The id of the person whose online status is shown, or empty.
    required property string presenceID
    readonly property color surface: Qt.tint(Theme.sidebar, background.color)

    /// Emitted to open the menu below `control`, or at the mouse if that is null.
    signal menuWanted(Item control)

    implicitHeight: 52
    padding: 16
    verticalPadding: 7
    leftInset: 10
    rightInset: 10
    Accessible.name: name
    Accessible.description: (row.date === "" ? row.detail : row.detail + ", " + row.date) + (starred ? ", " + qsTr("Starred") : "")
    Accessible.selectable: true
    Accessible.selected: selected

    MouseArea {
        anchors.fill: parent
        acceptedButtons: Qt.RightButton
        onPressed: row.menuWanted(null)
    }

    background: Rectangle {
        radius: Theme.chatRowRadius
        color: row.selected ? Theme.chatOpen : "transparent"

        Rectangle {
            anchors.fill: parent
            radius: parent.radius
            visible: row.hovered && !row.selected
            color: Theme.rowHover
        }

        FocusRing {
            around: parent.radius
            visible: row.reached
        }
    }

    contentItem: Item {
        ProfileAvatar {
            id: avatar

            anchors.left: parent.left
            size: 38
            name: row.name
            url: row.picture
            showsVynBadge: row.showsVynBadge
            surface: row.surface

            OnlineDot {
                anchors.right: parent.right
                anchors.bottom: parent.bottom
                presence: row.chats.presence
                user: row.presenceID
                size: avatar.size
                surface: row.surface
            }

            ProfileButton {
                anchors.fill: parent
                focusPolicy: activeFocus || row.present ? Qt.TabFocus : Qt.NoFocus
                store: row.chats
                subject: row.subject
                offersMessage: row.presenceID !== ""
            }
        }

        Column {
            anchors.left: avatar.right
            anchors.leftMargin: Theme.space10
            anchors.right: parent.right
            anchors.verticalCenter: parent.verticalCenter

            Row {
                width: parent.width
                spacing: 5

                HighlightedLabel {
                    fitsContent: true
                    width: Math.min(implicitWidth, parent.width - (star.visible ? star.width + parent.spacing : 0))
                    weight: Font.Medium
                    text: row.name
                    query: row.term
                }

                Icon {
                    id: star

                    anchors.verticalCenter: parent.verticalCenter
                    visible: row.starred
                    size: 12
                    name: "star.fill"
                    color: Theme.orange
                }
            }

            Item {
                width: parent.width
                height: note.height
                visible: row.detail !== ""

                HighlightedLabel {
                    id: note

                    anchors.left: parent.left
                    anchors.right: day.left
                    anchors.rightMargin: row.date === "" ? 0 : Theme.space8
                    style: Label.Callout
                    color: Theme.secondary
                    text: row.detail
                    // People are found by username, but not by the other details.
                    query: row.detail.startsWith("@") ? row.term : ""
                }

                Label {
                    id: day

                    anchors.right: parent.right
                    anchors.baseline: note.baseline
                    style: Label.Caption
                    color: Theme.secondary
                    text: row.date
                    Accessible.ignored: true
                }
            }
        }
    }
}
