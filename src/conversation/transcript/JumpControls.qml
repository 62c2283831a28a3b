import QtQuick
import Vyn

/// Lead to other places of the transcript, at its lower end.
Row {
    id: controls

    required property TranscriptState timeline
    required property int unreadCount

    padding: Theme.space16
    spacing: Theme.space8

    RoundButton {
        size: 32
        icon.width: 15
        icon.name: "arrow.uturn.backward"
        visible: controls.timeline.canGoBack
        text: qsTr("Back to reading position")
        onClicked: controls.timeline.goBack()
    }

    RoundButton {
        size: 32
        icon.width: 15
        icon.name: "arrow.down"
        visible: ChatInputSettings.showScrollButton && (!controls.timeline.nearBottom || controls.timeline.passage !== null)
        text: controls.unreadCount > 0 ? qsTr("Jump to latest, %1 unread").arg(controls.unreadCount) : qsTr("Jump to latest")
        onClicked: controls.timeline.latest()
    }
}
