import QtQuick
import Vyn

/// When a message to a group was sent, and who has read it.
Item {
    id: info

    required property Conversation conversation
    required property string messageId
    readonly property int shown: readers.rows.count

    /// Emitted when a reader's picture was clicked.
    signal profileWanted(profileSubject subject, Item picture)

    implicitWidth: 268
    implicitHeight: column.height

    MessageReaders {
        id: readers

        conversation: info.conversation
        messageId: info.messageId
    }

    Column {
        id: column

        width: parent.width
        spacing: Theme.space12

        Label {
            style: Label.Headline
            text: qsTr("Message info")
            Accessible.role: Accessible.Heading
        }

        Label {
            visible: readers.sent !== ""
            color: Theme.secondary
            text: qsTr("Sent %1").arg(readers.sent)
        }

        Separator {
            width: parent.width
        }

        Spinner {
            visible: !readers.known && readers.loading.running
        }

        Label {
            visible: readers.known
            font.weight: info.shown > 0 ? Font.Medium : Font.Normal
            color: info.shown > 0 ? Theme.ink : Theme.secondary
            text: info.shown > 0 ? qsTr("Read by %1").arg(info.shown) : qsTr("No read receipts yet")
        }

        RowList {
            // Leaves space for the focus ring around a picture.
            x: -Theme.space4
            width: parent.width + 2 * Theme.space4
            height: Math.min(46 * info.shown, 240)
            rows.topMargin: Theme.space4
            visible: info.shown > 0
            spacing: Theme.space12
            model: readers.rows
            Accessible.name: qsTr("Message info")

            delegate: ListRow {
                id: reader

                required property string name
                required property string url
                required property bool agent
                required property string time
                required property profileSubject subject

                x: Theme.space4
                width: info.width
                height: 34
                onClicked: UserInput.usesKeyboard() && picture.clicked()
                Accessible.name: name
                Accessible.description: time

                Clickable {
                    id: picture

                    anchors.verticalCenter: parent.verticalCenter
                    width: 32
                    height: 32
                    focusPolicy: Qt.NoFocus
                    text: qsTr("View profile of %1").arg(reader.name)
                    onClicked: info.profileWanted(reader.subject, picture)

                    contentItem: ProfileAvatar {
                        size: 32
                        name: reader.name
                        url: reader.url
                        showsVynBadge: reader.agent
                        surface: Theme.popover
                    }

                    FocusRing {
                        around: 16
                        visible: reader.reached
                    }
                }

                Column {
                    anchors.left: picture.right
                    anchors.leftMargin: Theme.space10
                    anchors.right: parent.right
                    anchors.verticalCenter: parent.verticalCenter
                    spacing: Theme.space2

                    Label {
                        width: parent.width
                        elide: Text.ElideRight
                        text: reader.name
                        Accessible.ignored: true
                    }

                    Label {
                        visible: reader.time !== ""
                        style: Label.Caption
                        color: Theme.secondary
                        text: qsTr("Last read %1").arg(reader.time)
                        Accessible.ignored: true
                    }
                }
            }
        }

        Row {
            visible: readers.loading.failed
            spacing: Theme.space8

            OutcomeText {
                color: Theme.secondary
                text: readers.loading.failed ? qsTr("Couldn’t load receipts.") : ""
            }

            LinkButton {
                text: qsTr("Retry")
                onClicked: readers.load()
            }
        }
    }
}
