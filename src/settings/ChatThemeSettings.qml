import QtQuick
import Vyn

/// Settings for the appearance of chats, with a preview.
SettingsGroup {
    id: group

    required property AppAppearance appearance
    readonly property var sizes: [12, 14, 17]

    title: qsTr("Chat theme")

    ChatTheme {
        id: look

        appearance: group.appearance
    }

    Item {
        width: parent.width
        implicitHeight: sample.height + 36
        Accessible.role: Accessible.StaticText
        Accessible.name: received.text + " " + sent.text

        Column {
            id: sample

            y: 18
            width: parent.width
            spacing: Theme.space10

            Row {
                spacing: Theme.space8

                ChatAvatar {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: look.avatars
                    size: 30
                    name: "Maya"
                }

                Sample {
                    id: received

                    anchors.verticalCenter: parent.verticalCenter
                    own: false
                    text: qsTr("Dinner on Thursday?")
                }
            }

            Sample {
                id: sent

                anchors.right: parent.right
                own: true
                text: qsTr("See you at 7!")
            }
        }
    }

    SettingsRow {
        title: qsTr("Message color")

        PopupButton {
            titles: [qsTr("Blue"), qsTr("Green")]
            currentIndex: group.appearance.bubble
            onActivated: index => group.appearance.chooseBubble(index)
        }
    }

    SettingsRow {
        title: qsTr("Text color")

        PopupButton {
            titles: [qsTr("Automatic"), qsTr("White"), qsTr("Black")]
            currentIndex: group.appearance.ink
            onActivated: index => group.appearance.chooseInk(index)
        }
    }

    SettingsRow {
        title: qsTr("Message text size")

        PopupButton {
            titles: [qsTr("Small"), qsTr("Default"), qsTr("Large")]
            currentIndex: group.sizes.indexOf(ComputerSettings.messageSize)
            onActivated: index => ComputerSettings.messageSize = group.sizes[index]
        }
    }

    SettingsRow {
        title: qsTr("Show avatars in DMs")
        detail: qsTr("Groups always show avatars.")

        Switch {
            checked: group.appearance.avatars
            onToggled: group.appearance.showAvatars(!checked)
        }
    }

    Item {
        width: parent.width
        implicitHeight: reset.height + 26

        LinkButton {
            id: reset

            y: 13
            text: qsTr("Reset chat theme")
            onClicked: group.appearance.resetChatTheme()
        }
    }

    component Sample: ChatBubble {
        id: bubble

        property alias text: words.text

        theme: look
        width: words.implicitWidth + 26
        height: words.implicitHeight + 16 + tail
        Accessible.ignored: true

        Label {
            id: words

            x: 13
            y: 8
            font.pixelSize: bubble.theme.messageSize
            lineHeightMode: Text.ProportionalHeight
            lineHeight: 1
            topPadding: 0
            bottomPadding: 0
            color: bubble.own ? bubble.theme.sentText : Theme.ink
            Accessible.ignored: true
        }
    }
}
