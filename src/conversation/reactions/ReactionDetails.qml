import QtQuick
import QtQuick.Templates as T
import Vyn

/// Who reacted to a message, and how. The user can join in, or take their own reaction back.
Item {
    id: details

    /// Of `MessageReactions`.
    required property RowModelBase reactions

    signal toggled(string emoji)

    implicitWidth: 236
    implicitHeight: rows.y + rows.height

    Label {
        id: title

        style: Label.Headline
        text: qsTr("Reactions")
        Accessible.role: Accessible.Heading
    }

    ListView {
        id: rows

        y: title.height + Theme.space10
        width: parent.width
        height: Math.min(contentHeight, 240)
        spacing: Theme.space10
        boundsBehavior: Flickable.StopAtBounds
        clip: contentHeight > height
        model: details.reactions

        T.ScrollBar.vertical: ScrollBar {}

        delegate: Item {
            id: row

            required property int index
            required property string emoji
            required property string names
            required property bool own

            width: rows.width
            height: Math.max(who.implicitHeight, button.height)

            EmojiCount {
                id: picture

                width: implicitWidth
                anchors.verticalCenter: parent.verticalCenter
                emojiSize: 23
                emoji: row.emoji
                count: 0
            }

            Label {
                id: who

                anchors.left: picture.right
                anchors.right: button.left
                anchors.margins: Theme.space8
                anchors.verticalCenter: parent.verticalCenter
                wrapMode: Text.Wrap
                text: row.names
            }

            Button {
                id: button

                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
                text: row.own ? qsTr("Remove") : qsTr("Add")
                Accessible.name: (row.own ? qsTr("Remove your %1") : qsTr("React with %1")).arg(row.emoji)
                onActiveFocusChanged: activeFocus && rows.positionViewAtIndex(row.index, ListView.Contain)
                onClicked: details.toggled(row.emoji)
            }
        }
    }
}
