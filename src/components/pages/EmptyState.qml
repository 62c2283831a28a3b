import QtQuick
import Vyn

/// Stands where there is nothing to show, and says so.
Item {
    id: note

    /// One of `VynIcon`, or another icon.
    required property string icon
    required property string title
    property string description

    // Not that of the column, which follows the width that its lines have now.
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
