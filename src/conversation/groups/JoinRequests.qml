import QtQuick
import Vyn

/// The pending requests to join a group, as a page of the chat info.
PageColumn {
    id: page

    required property ChatStore store
    required property Conversation conversation

    /// Emitted when the chat with one of these people has been opened.
    signal messaged

    topPadding: Theme.space6
    bottomPadding: Theme.space24

    JoinRequestsModel {
        id: waiting

        conversation: page.conversation
        windowActive: page.Window.active
    }

    Column {
        width: parent.width
        visible: waiting.managed
        enabled: !waiting.busy
        spacing: Theme.cardGap

        FailureRow {
            width: parent.width
            message: waiting.failure
            onRetried: waiting.load()
        }

        Label {
            width: parent.width
            height: implicitHeight + 44
            verticalAlignment: Text.AlignBottom
            horizontalAlignment: Text.AlignHCenter
            visible: waiting.rows.count === 0 && !waiting.loading && !waiting.busy && waiting.failure === ""
            color: Theme.secondary
            text: qsTr("No pending requests")
        }

        Repeater {
            model: FirstRows {
                sourceModel: waiting.rows
                missing: page.missing
            }

            DetailCard {
                id: card

                required property string requestId
                required property string name
                required property string username
                required property string url
                required property bool showsVynBadge
                required property string note
                required property profileSubject subject

                Column {
                    width: parent.width
                    topPadding: Theme.space12
                    bottomPadding: Theme.space12
                    spacing: Theme.space10

                    Item {
                        width: parent.width
                        height: 38

                        ProfileAvatar {
                            id: picture

                            anchors.verticalCenter: parent.verticalCenter
                            size: 34
                            name: card.name
                            url: card.url
                            showsVynBadge: card.showsVynBadge
                            surface: Theme.card
                        }

                        Column {
                            anchors.left: picture.right
                            anchors.leftMargin: Theme.space10
                            anchors.right: parent.right
                            anchors.verticalCenter: parent.verticalCenter

                            Label {
                                width: parent.width
                                elide: Text.ElideRight
                                text: card.name
                                Accessible.ignored: true
                            }

                            Label {
                                width: parent.width
                                visible: card.username !== ""
                                style: Label.Callout
                                color: Theme.secondary
                                elide: Text.ElideRight
                                text: "@" + card.username
                                Accessible.ignored: true
                            }
                        }

                        ProfileButton {
                            anchors.fill: parent
                            anchors.leftMargin: -Theme.space8
                            anchors.rightMargin: -Theme.space8
                            store: page.store
                            subject: card.subject
                            onMessaged: page.messaged()
                        }
                    }

                    SelectableText {
                        width: parent.width
                        visible: text !== ""
                        style: Label.Callout
                        text: card.note
                    }

                    Item {
                        anchors.right: parent.right
                        width: answers.width
                        height: answers.height

                        Row {
                            id: answers

                            spacing: Theme.space8

                            Button {
                                text: qsTr("Decline")
                                Accessible.description: card.name
                                onClicked: waiting.review(card.requestId, false)
                            }

                            Button {
                                text: qsTr("Approve")
                                Accessible.description: card.name
                                onClicked: waiting.review(card.requestId, true)
                            }
                        }

                        // Ignore clicks right after a decision, because another person has moved to this
                        // place.
                        ClickGuard {
                            change: waiting.busy
                        }
                    }
                }
            }
        }

        Item {
            width: parent.width
            height: 42
            visible: waiting.loading || waiting.busy

            Spinner {
                anchors.centerIn: parent
            }
        }
    }
}
