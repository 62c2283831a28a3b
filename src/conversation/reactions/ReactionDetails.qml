import QtQuick
import Vyn

/// Lists who reacted to a message, and how. The user can add or remove their own reactions.
Item {
    id: details

    /// The rows of `MessageReactions`.
    required property RowModelBase reactions

    signal toggled(string emoji)

    implicitWidth: 236
    implicitHeight: list.y + list.height

    Label {
        id: title

        style: Label.Headline
        text: qsTr("Reactions")
        Accessible.role: Accessible.Heading
    }

    RowList {
        id: list

        // Leaves space for the focus ring around a button.
        x: -Theme.space4
        y: title.height + Theme.space6
        width: parent.width + 2 * Theme.space4
        height: Math.min(rows.contentHeight + 2 * Theme.space4, 240)
        rows.topMargin: Theme.space4
        rows.bottomMargin: Theme.space4
        spacing: Theme.space10
        model: details.reactions
        Accessible.name: title.text

        delegate: ListRow {
            id: row

            required property string emoji
            required property string names
            required property bool own

            x: Theme.space4
            width: details.width
            height: Math.max(who.implicitHeight, button.height)
            Accessible.name: names
            Accessible.description: button.Accessible.name
            onClicked: UserInput.usesKeyboard() && button.clicked()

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
                Accessible.ignored: true
            }

            Button {
                id: button

                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
                text: row.own ? qsTr("Remove") : qsTr("Add")
                Accessible.name: (row.own ? qsTr("Remove your %1") : qsTr("React with %1")).arg(row.emoji)
                focusPolicy: Qt.NoFocus
                onClicked: details.toggled(row.emoji)

                FocusRing {
                    around: parent.height / 2
                    visible: row.reached
                }
            }
        }
    }
}
