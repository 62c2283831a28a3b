import QtQuick
import QtQuick.Templates as T
import Vyn

/// Who reacted to a message, and how. The user can join in, or take their own reaction back.
Item {
    id: details

    /// As for `ReactionBar`.
    required property var chips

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
        model: details.chips

        T.ScrollBar.vertical: ScrollBar {}

        delegate: Item {
            id: row

            required property int index
            required property var modelData

            width: rows.width
            height: Math.max(names.implicitHeight, button.height)

            EmojiCount {
                id: emoji

                width: implicitWidth
                anchors.verticalCenter: parent.verticalCenter
                emojiSize: 23
                emoji: row.modelData.emoji
                count: 0
            }

            Label {
                id: names

                anchors.left: emoji.right
                anchors.right: button.left
                anchors.margins: Theme.space8
                anchors.verticalCenter: parent.verticalCenter
                wrapMode: Text.Wrap
                text: row.modelData.names
            }

            Button {
                id: button

                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
                text: row.modelData.own ? qsTr("Remove") : qsTr("Add")
                Accessible.name: (row.modelData.own ? qsTr("Remove your %1") : qsTr("React with %1")).arg(row.modelData.emoji)
                onActiveFocusChanged: activeFocus && rows.positionViewAtIndex(row.index, ListView.Contain)
                onClicked: details.toggled(row.modelData.emoji)
            }
        }
    }
}
