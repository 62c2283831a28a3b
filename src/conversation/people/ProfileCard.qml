import QtQuick
import Vyn

/// The short profile of a person, for a popover beside a picture.
Column {
    id: card

    default property alias identity: person.data
    /// The name of the person who created the agent.
    property string creator
    property string bio
    /// Why the last attempt to write a message failed.
    property string error
    property bool canMessage: false
    /// The chat is being opened.
    property bool opening: false

    signal messageWanted

    width: 228
    spacing: Theme.space12

    Item {
        id: person

        width: parent.width
        height: childrenRect.height
    }

    Label {
        width: parent.width
        visible: card.creator !== ""
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
        maximumLineCount: 2
        elide: Text.ElideRight
        color: Theme.secondary
        text: qsTr("Vyn by %1").arg(card.creator)
    }

    SelectableText {
        width: parent.width
        visible: text !== ""
        maximumLineCount: 5
        horizontalAlignment: TextEdit.AlignHCenter
        text: card.bio
    }

    FailureText {
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
        maximumLineCount: 3
        elide: Text.ElideRight
        text: card.error
    }

    Item {
        width: parent.width
        height: button.height + Theme.space4
        visible: card.canMessage

        Button {
            id: button

            anchors.horizontalCenter: parent.horizontalCenter
            anchors.bottom: parent.bottom
            icon.name: "bubble.left"
            text: qsTr("Message")
            busy: card.opening
            onClicked: card.messageWanted()
        }
    }
}
