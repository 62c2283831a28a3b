import QtQuick
import Vyn

/// Shows the filter of a list in the sidebar, with a button to remove it.
Item {
    id: bar

    required property string title
    required property string iconName

    signal cleared

    implicitHeight: 30

    RoundButton {
        anchors.right: parent.right
        anchors.rightMargin: Theme.space12
        anchors.verticalCenter: parent.verticalCenter
        size: 24
        glass: false
        text: bar.title
        icon.name: "xmark.circle.fill"
        icon.width: 16
        icon.color: Theme.secondary
        onClicked: bar.cleared()
    }

    Icon {
        id: sign

        anchors.left: parent.left
        anchors.leftMargin: Theme.space16
        anchors.verticalCenter: parent.verticalCenter
        name: bar.iconName
        color: Theme.secondary
    }

    Label {
        anchors.left: sign.right
        anchors.leftMargin: Theme.space6
        anchors.verticalCenter: parent.verticalCenter
        style: Label.Callout
        font.weight: Font.Medium
        color: Theme.secondary
        text: bar.title
    }
}
