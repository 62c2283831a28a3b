import QtQuick
import Vyn

/// The pending approvals of the user's agents, shown instead of the chats.
RowList {
    id: list

    required property ChatStore store
    /// Provides the approvals.
    property InboxFocus source: store.focus
    /// The margin at both sides of the rows.
    property real inset: Theme.space10
    property real iconSize: 16
    /// The left edge of the texts. The icon is centered in the space before them.
    property real indent: 36

    /// Emitted before the chat opens to show an approval.
    signal jumped

    model: source?.approvals ?? null
    spacing: 0
    rows.topMargin: Theme.space4
    Accessible.name: qsTr("Approvals")

    delegate: ListRow {
        id: row

        required property approvalRecord record

        x: list.inset
        width: list.width - 2 * x
        implicitHeight: heading.y + heading.height + Theme.space10
        text: record.name
        Accessible.name: text
        Accessible.description: record.heading
        onClicked: review.make(list, { record: record }).open()

        background: Rectangle {
            radius: Theme.chatRowRadius
            color: row.hovered ? Theme.rowHover : "transparent"

            FocusRing {
                anchors.margins: -1
                around: parent.radius
                visible: row.reached
            }
        }

        contentItem: Item {
            Icon {
                x: (list.indent - size) / 2
                anchors.verticalCenter: parent.verticalCenter
                size: list.iconSize
                name: "hand.raised"
                color: Theme.accent
            }

            Label {
                id: name

                x: list.indent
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

    PopupFactory {
        id: review

        SavedApproval {
            store: list.store
            onJumped: list.jumped()
        }
    }
}
