import QtQuick
import Vyn

/// A list of pending invitations, with buttons for answering them.
PageColumn {
    id: page

    required property ChatStore store
    /// The group for which the user has sent the invitations, or null for received ones.
    property Conversation conversation: null
    /// Whether the cards have no shadow, as on a sheet.
    property bool flat: false

    /// Emitted when the group that was joined is shown.
    signal opened

    spacing: Theme.space8
    topPadding: Theme.space6
    bottomPadding: Theme.space24

    InvitationListModel {
        id: invited

        store: page.store
        conversation: page.conversation
        onOpened: page.opened()
    }

    Column {
        width: parent.width
        enabled: !invited.loading && invited.responding === ""
        spacing: Theme.space8

        OutcomeText {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            color: Theme.secondary
            text: invited.confirmation
        }

        FailureRow {
            message: invited.failure
            onRetried: invited.load()
        }

        Item {
            width: parent.width
            height: 42
            visible: invited.loading && invited.rows.count === 0 && invited.failure === ""

            Spinner {
                anchors.centerIn: parent
            }
        }

        Label {
            width: parent.width
            height: implicitHeight + 44
            verticalAlignment: Text.AlignBottom
            horizontalAlignment: Text.AlignHCenter
            visible: !invited.loading && invited.rows.count === 0 && invited.failure === "" && invited.confirmation === ""
            color: Theme.secondary
            text: qsTr("No pending invitations")
        }

        Repeater {
            model: FirstRows {
                sourceModel: invited.rows
                missing: page.missing
            }

            DetailCard {
                id: card

                required property string id
                required property string title
                required property string subtitle
                required property string caption
                required property string name
                required property string picture
                required property bool showsVynBadge
                required property var actions

                shadow: !page.flat

                Column {
                    width: parent.width
                    topPadding: Theme.space10
                    bottomPadding: Theme.space10
                    spacing: 9

                    Item {
                        width: parent.width
                        height: Math.max(face.height, lines.height)

                        ProfileAvatar {
                            id: face

                            anchors.verticalCenter: parent.verticalCenter
                            size: 34
                            name: card.name
                            url: card.picture
                            showsVynBadge: card.showsVynBadge
                            surface: Theme.card
                        }

                        Column {
                            id: lines

                            anchors.left: face.right
                            anchors.leftMargin: Theme.space10
                            anchors.right: parent.right
                            anchors.rightMargin: sending.visible ? sending.width + Theme.space10 : 0
                            anchors.verticalCenter: parent.verticalCenter
                            spacing: Theme.space2

                            Label {
                                width: parent.width
                                font.weight: Font.Medium
                                elide: Text.ElideRight
                                text: card.title
                            }

                            Label {
                                width: parent.width
                                visible: text !== ""
                                style: Label.Callout
                                color: Theme.secondary
                                elide: Text.ElideRight
                                text: card.subtitle
                            }

                            Label {
                                width: parent.width
                                visible: text !== ""
                                style: Label.Caption
                                color: Theme.secondary
                                elide: Text.ElideRight
                                text: card.caption
                            }
                        }

                        Spinner {
                            id: sending

                            anchors.right: parent.right
                            anchors.verticalCenter: parent.verticalCenter
                            visible: invited.responding === card.id
                        }
                    }

                    Row {
                        spacing: Theme.space8

                        Repeater {
                            model: card.actions

                            Button {
                                required property int index
                                required property string modelData

                                text: modelData
                                Accessible.description: card.title
                                onClicked: invited.answer(card.id, index)
                            }
                        }
                    }
                }
            }
        }
    }
}
