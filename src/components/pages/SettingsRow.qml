import QtQuick
import Vyn

/// A setting with a title, an explanation, and a control at the end. If the control has no text of its own,
/// screen readers use the title.
Item {
    id: row

    required property string title
    property string detail
    default property Item control

    implicitWidth: Math.max(heading.implicitWidth, explanation.implicitWidth) + place.width + 16
    implicitHeight: Math.max(texts.height, place.height) + 26
    width: parent ? parent.width : implicitWidth
    onControlChanged: control.parent = place
    // The control's text is only known now.
    Component.onCompleted: {
        if (control.text !== "" || control.Accessible.name !== "")
            return;
        control.Accessible.name = Qt.binding(() => title);
        if (control.Accessible.description === "")
            control.Accessible.description = Qt.binding(() => detail);
    }

    Column {
        id: texts

        anchors.left: parent.left
        anchors.right: place.left
        anchors.rightMargin: 16
        anchors.verticalCenter: parent.verticalCenter
        spacing: 4
        opacity: row.enabled ? 1 : Theme.disabledOpacity

        Label {
            id: heading

            width: parent.width
            wrapMode: Text.Wrap
            text: row.title
        }

        Label {
            id: explanation

            width: parent.width
            visible: text !== ""
            style: Label.Footnote
            color: Theme.secondary
            wrapMode: Text.Wrap
            text: row.detail
        }
    }

    Item {
        id: place

        anchors.right: parent.right
        anchors.verticalCenter: parent.verticalCenter
        width: Math.min(row.control?.implicitWidth ?? 0, 120)
        height: row.control?.height ?? 0

        Binding {
            target: row.control
            property: "width"
            value: place.width
        }
    }
}
