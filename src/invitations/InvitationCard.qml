import QtQuick
import Vyn

/// A card with an invitation to a group, and buttons for answering it.
Item {
    id: card

    required property Conversation conversation
    /// The id of the invitation.
    required property string invitation

    implicitWidth: 300
    implicitHeight: (content.active ? content.height : 38) + 24
    Accessible.role: Accessible.Grouping
    Accessible.name: invited.loaded ? invited.title : qsTr("Group invitation")

    InvitationCardModel {
        id: invited

        conversation: card.conversation
        // A hidden card loads nothing, because a list may keep it for reuse.
        invitation: card.visible ? card.invitation : ""
    }

    Rectangle {
        anchors.fill: parent
        radius: Theme.cardRadius
        color: Theme.quaternary
    }

    Spinner {
        anchors.centerIn: parent
        visible: !content.active
    }

    Loader {
        id: content

        x: Theme.space12
        y: Theme.space12
        width: parent.width - 2 * x
        active: invited.loaded || invited.failed

        sourceComponent: Column {
            spacing: Theme.space8

            Row {
                width: parent.width
                spacing: Theme.space8

                Icon {
                    id: sign

                    anchors.verticalCenter: parent.verticalCenter
                    size: 18
                    name: invited.loaded ? "person.2.fill" : "person.2"
                }

                Label {
                    width: parent.width - sign.width - parent.spacing
                    style: Label.Headline
                    elide: Text.ElideRight
                    text: invited.loaded ? invited.title : qsTr("Invitation unavailable")
                }
            }

            Label {
                width: parent.width
                visible: invited.loaded
                style: Label.Callout
                color: Theme.secondary
                elide: Text.ElideRight
                text: invited.detail
            }

            OutcomeText {
                width: parent.width
                style: Label.Callout
                color: Theme.secondary
                text: invited.loaded && invited.failed && invited.actions.length > 0 ? qsTr("Couldn’t update invitation. Try again.") : ""
            }

            Button {
                visible: !invited.loaded
                text: qsTr("Try Again")
                onClicked: invited.load()
            }

            Row {
                id: buttons

                width: parent.width
                topPadding: Theme.space2
                visible: invited.loaded && invited.actions.length > 0
                spacing: Theme.space8

                Repeater {
                    model: invited.actions

                    Button {
                        required property int index
                        required property string modelData

                        width: (buttons.width - (invited.actions.length - 1) * buttons.spacing) / invited.actions.length
                        enabled: !invited.busy
                        kind: index === 0 && !invited.sent ? Button.Accent : Button.Quiet
                        text: modelData
                        Accessible.description: invited.title
                        onClicked: invited.answer(index)
                    }
                }
            }
        }
    }
}
