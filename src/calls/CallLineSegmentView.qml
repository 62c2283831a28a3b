import QtQuick
import Vyn

/// A line in a chat about a call that has ended. If there is a transcript, a click opens it.
Rectangle {
    id: line

    required property bool outgoing
    required property bool video
    required property string label
    /// The id of the voice session that has a transcript, or empty.
    required property string session
    required property ChatTheme theme
    readonly property color ink: outgoing ? theme.sentText : Theme.ink

    signal transcriptWanted(string session)

    width: words.x + Math.ceil(words.implicitWidth) + Theme.space12 + (session !== "" ? 16 : 0)
    height: words.implicitHeight + 14
    radius: height / 2
    color: outgoing ? theme.sent : theme.received

    Icon {
        x: Theme.space12
        anchors.verticalCenter: parent.verticalCenter
        name: line.video ? "video.fill" : "phone.fill"
        color: line.ink
    }

    Label {
        id: words

        x: 34
        y: 7
        style: Label.Callout
        font.weight: Font.Medium
        color: line.ink
        text: line.label
        Accessible.ignored: true
    }

    Loader {
        anchors.fill: parent
        active: line.session !== ""

        sourceComponent: Clickable {
            id: opening

            text: qsTr("Open call transcript")
            Tooltip.text: text
            onClicked: line.transcriptWanted(line.session)

            Icon {
                anchors.right: parent.right
                anchors.rightMargin: Theme.space10
                anchors.verticalCenter: parent.verticalCenter
                size: 12
                name: "chevron.right"
                color: line.ink
            }

            FocusRing {
                around: line.radius
                visible: opening.visualFocus
            }
        }
    }
}
