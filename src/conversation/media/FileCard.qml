import QtQuick
import Vyn

/// A file in a chat. A click selects it. Space or Return then opens a preview, and Ctrl+C copies the file.
Rectangle {
    id: card

    required property Conversation conversation
    required property chatMediaItem media
    required property string name
    required property string details
    /// The index among the message's attachments.
    required property int attachment
    /// The file is a sound, which can be played in the chat.
    property bool playable: false
    readonly property alias playButton: disc
    readonly property MessageAttachment model: MessageAttachment {
        conversation: card.conversation
        media: card.media
    }

    height: 60
    radius: Theme.fileCardRadius
    color: Theme.card
    border.width: 1
    border.color: Theme.separator
    activeFocusOnTab: !playable
    Accessible.role: playable ? Accessible.Grouping : Accessible.ListItem
    Accessible.name: name
    Accessible.description: details
    Accessible.focusable: activeFocusOnTab
    Tooltip.text: playable ? "" : qsTr("Select and press Space for Preview")
    Keys.onPressed: event => {
        const looks = [Qt.Key_Space, Qt.Key_Return, Qt.Key_Enter].includes(event.key);
        const copies = event.matches(StandardKey.Copy);
        event.accepted = activeFocus && !playable && (looks || copies);
        if (event.accepted && looks)
            card.model.preview();
        else if (event.accepted)
            card.model.copy();
    }

    TapHandler {
        enabled: !card.playable
        onTapped: {
            if (!dragging.drag.isCovered(card))
                card.forceActiveFocus(Qt.MouseFocusReason);
        }
        onDoubleTapped: card.model.preview()
    }

    DraggableFile {
        id: dragging

        file: card.model.file
    }

    Rectangle {
        id: tile

        x: Theme.space10
        y: Theme.space10
        width: 36
        height: 40
        radius: Theme.tileRadius
        color: Theme.buttonFill

        Icon {
            anchors.centerIn: parent
            visible: !card.playable
            size: 18
            name: "doc.fill"
            color: Theme.secondary
        }

        PlayDisc {
            id: disc

            readonly property bool waits: card.model.transfer !== null

            anchors.centerIn: parent
            visible: card.playable
            // Don't disable the button, because it would lose the focus.
            opacity: waits ? Theme.disabledOpacity : down ? Theme.roundPressedOpacity : 1
            text: qsTr("Play %1").arg(card.name)
            onClicked: waits || card.model.play()
        }
    }

    Label {
        x: 56
        y: card.model.transfer ? 10 : 12
        width: saveButton.x - x - Theme.space8
        style: Label.Headline
        elide: Text.ElideMiddle
        text: card.name
        Accessible.ignored: true
    }

    Label {
        x: 56
        y: 33
        width: saveButton.x - x - Theme.space8
        visible: card.model.transfer === null
        style: Label.Caption
        color: Theme.secondary
        elide: Text.ElideRight
        text: card.details
        Accessible.ignored: true
    }

    Loader {
        x: 56
        y: 30
        active: card.model.transfer !== null

        sourceComponent: TransferControl {
            transfer: card.model.transfer
            label: qsTr("download")
        }
    }

    SaveButton {
        id: saveButton

        anchors.right: parent.right
        anchors.rightMargin: Theme.space10
        anchors.verticalCenter: parent.verticalCenter
        attachment: card.model
    }

    FocusRing {
        around: card.radius
        visible: card.activeFocus
    }
}
