import QtQuick
import Vyn

/// A placeholder for a view that has nothing to show.
Item {
    id: note

    /// One of `VynIcon`, or another icon.
    required property string icon
    required property string title
    property string description

    // Don't use the column's implicit width, because it depends on the current width of the labels.
    implicitWidth: Math.max(heading.implicitWidth, explanation.implicitWidth)
    implicitHeight: lines.height
    Accessible.role: Accessible.StaticText
    Accessible.name: title
    Accessible.description: description

    Column {
        id: lines

        width: parent.width
        spacing: Theme.space10

        Icon {
            anchors.horizontalCenter: parent.horizontalCenter
            size: 32
            name: note.icon
            color: Theme.tertiary
        }

        Label {
            id: heading

            width: parent.width
            style: Label.Title3
            color: Theme.secondary
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            text: note.title
            Accessible.ignored: true
        }

        Label {
            id: explanation

            width: parent.width
            visible: text !== ""
            style: Label.Callout
            color: Theme.secondary
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            text: note.description
            Accessible.ignored: true
        }
    }
}
