import QtQuick
import Vyn

/// A row of a card: a title, and optionally an icon and a value.
Item {
    id: row

    required property string title
    property string value
    /// The maximum number of lines for the value. By default, all of them are shown.
    property alias valueLines: details.maximumLineCount
    property string iconName
    property color iconColor: destructive ? Theme.red : Theme.secondary
    /// The row opens another page.
    property bool next: false
    property bool destructive: false

    implicitWidth: name.x + name.implicitWidth + (value === "" ? 0 : details.implicitWidth + 12) + (next ? 20 : 0)
    implicitHeight: Math.max(44, Math.max(name.implicitHeight, details.implicitHeight) + 16)
    width: parent ? parent.width : implicitWidth
    Accessible.role: Accessible.StaticText
    Accessible.name: title
    Accessible.description: value

    Icon {
        anchors.left: parent.left
        anchors.leftMargin: 1
        anchors.verticalCenter: parent.verticalCenter
        visible: name !== ""
        size: 18
        name: row.iconName
        color: row.iconColor
    }

    Label {
        id: name

        anchors.left: parent.left
        anchors.leftMargin: row.iconName === "" ? 0 : 32
        anchors.verticalCenter: parent.verticalCenter
        width: Math.min(implicitWidth, row.width - anchors.leftMargin - (row.next ? 20 : 0))
        wrapMode: Text.Wrap
        color: row.destructive ? Theme.red : Theme.ink
        text: row.title
        Accessible.ignored: true
    }

    Label {
        id: details

        anchors.left: name.right
        anchors.leftMargin: 12
        anchors.right: parent.right
        anchors.rightMargin: row.next ? 20 : 0
        anchors.verticalCenter: parent.verticalCenter
        visible: text !== ""
        horizontalAlignment: LayoutMirroring.enabled ? Text.AlignLeft : Text.AlignRight
        wrapMode: Text.Wrap
        elide: Text.ElideRight
        color: Theme.secondary
        text: row.value
        Accessible.ignored: true
    }

    Icon {
        anchors.right: parent.right
        // The arrow has an empty margin in its icon.
        anchors.rightMargin: -2
        anchors.verticalCenter: parent.verticalCenter
        visible: row.next
        size: 14
        name: "chevron.right"
        mirrored: LayoutMirroring.enabled
        color: Theme.secondary
    }
}
