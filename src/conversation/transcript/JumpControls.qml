import QtQuick
import Vyn

/// Buttons at the lower end of the transcript that jump to other messages.
Row {
    id: controls

    required property Conversation conversation
    required property TranscriptState timeline
    required property bool ownWindow

    padding: Theme.space14
    spacing: Theme.space8

    component Jump: RoundButton {
        size: 32
        icon.width: 16
    }

    JumpControlsModel {
        id: model

        conversation: controls.conversation
        timeline: controls.timeline
        ownWindow: controls.ownWindow
    }

    Jump {
        id: mention

        icon.name: "at"
        visible: model.mentions > 0
        text: qsTr("Next mention (%1 left)").arg(model.mentions)
        onClicked: model.showNextMention()
        Keys.onMenuPressed: menu.make(mention).openUnder(mention)

        MouseArea {
            anchors.fill: parent
            acceptedButtons: Qt.RightButton
            onClicked: menu.make(mention).openUnder(mention)
        }

        PopupFactory {
            id: menu

            Menu {
                MenuItem {
                    text: qsTr("Dismiss mentions")
                    onTriggered: model.dismissMentions()
                }
            }
        }
    }

    Jump {
        icon.name: "arrow.uturn.backward"
        visible: controls.timeline.canGoBack
        text: qsTr("Back to reading position")
        onClicked: controls.timeline.goBack()
    }

    Jump {
        icon.name: "arrow.down"
        visible: ComputerSettings.showScrollButton && (!controls.timeline.nearBottom || controls.timeline.passage !== null)
        text: model.unreadCount > 0 ? qsTr("Jump to latest, %1 unread").arg(model.unreadCount) : qsTr("Jump to latest")
        onClicked: model.showLatest()
    }
}
