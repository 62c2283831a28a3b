import QtQuick
import Vyn

/// Stands where there is nothing to show, and says so.
Column {
    id: note

    /// One of `VynIcon`, or another icon.
    required property string icon
    required property string title
    property string description

    spacing: Theme.space10
    Accessible.role: Accessible.StaticText
    Accessible.name: title
    Accessible.description: description

    Icon {
        anchors.horizontalCenter: parent.horizontalCenter
        size: 32
        name: note.icon
        color: Theme.tertiary
    }

    Label {
        anchors.horizontalCenter: parent.horizontalCenter
        width: Math.min(implicitWidth, note.width)
        style: Label.Title3
        color: Theme.secondary
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
        text: note.title
        Accessible.ignored: true
    }

    Label {
        anchors.horizontalCenter: parent.horizontalCenter
        width: Math.min(implicitWidth, note.width)
        visible: text !== ""
        style: Label.Callout
        color: Theme.secondary
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
        text: note.description
        Accessible.ignored: true
    }
}
