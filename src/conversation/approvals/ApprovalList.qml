import QtQuick
import QtQuick.Templates as T
import Vyn

/// What the user's agents want approved, in the place of the chats.
ListView {
    id: list

    required property ChatStore store

    /// A chat is about to show one of them.
    signal jumped

    model: store.focus.approvals
    topMargin: Theme.space4
    clip: true
    boundsBehavior: Flickable.StopAtBounds
    Accessible.role: Accessible.List
    Accessible.name: qsTr("Approvals")

    T.ScrollBar.vertical: ScrollBar {}

    delegate: Clickable {
        id: row

        required property approvalRecord record

        x: Theme.space10
        width: list.width - 2 * x
        implicitHeight: heading.y + heading.height + Theme.space10
        text: record.name
        Accessible.description: record.heading
        onClicked: review.createObject(list, { record: record }).open()

        background: Rectangle {
            radius: Theme.chatRowRadius
            color: row.hovered ? Theme.rowHover : "transparent"

            FocusRing {
                anchors.margins: -1
                around: parent.radius
                visible: row.visualFocus
            }
        }

        contentItem: Item {
            Icon {
                x: Theme.space10
                anchors.verticalCenter: parent.verticalCenter
                name: "hand.raised"
                color: Theme.accent
            }

            Label {
                id: name

                x: 36
                y: Theme.space10
                width: parent.width - x - Theme.space10
                style: Label.Headline
                elide: Text.ElideRight
                text: row.record.name
                Accessible.ignored: true
            }

            Label {
                id: heading

                x: name.x
                y: name.y + name.height + Theme.space4
                width: name.width
                style: Label.Callout
                color: Theme.secondary
                wrapMode: Text.Wrap
                maximumLineCount: 2
                elide: Text.ElideRight
                text: row.record.heading
                Accessible.ignored: true
            }
        }
    }

    Component {
        id: review

        SavedApproval {
            store: list.store
            onJumped: list.jumped()
            onClosed: destroy()
        }
    }
}
