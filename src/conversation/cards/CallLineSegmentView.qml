import QtQuick
import Vyn

/// Stands in a chat for a call between two people that has ended.
Rectangle {
    id: line

    required property bool outgoing
    required property bool video
    required property string label
    required property ChatTheme theme
    readonly property color ink: outgoing ? theme.sentText : Theme.ink

    width: words.x + Math.ceil(words.implicitWidth) + Theme.space12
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
}
