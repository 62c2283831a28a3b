import QtQuick
import Vyn

/// One of the options that an agent offers.
ChoiceControl {
    id: option

    /// Several options can be selected.
    required property bool multiple

    height: implicitHeight
    implicitHeight: Math.max(contentItem.implicitHeight + 2 * padding, 36)
    padding: Theme.space8
    leftPadding: mirrored ? Theme.space8 : 34
    rightPadding: mirrored ? 34 : Theme.space8
    autoExclusive: !multiple

    background: Rectangle {
        radius: Theme.tileRadius
        color: option.checked ? Theme.highlight : Theme.choiceFill

        FocusRing {
            around: parent.radius
            visible: option.visualFocus
        }
    }

    indicator: Icon {
        x: option.mirrored ? option.width - width - Theme.space8 : Theme.space8
        anchors.verticalCenter: parent.verticalCenter
        size: 18
        name: option.multiple ? (option.checked ? "checkmark.square.fill" : "square") : (option.checked ? "largecircle.fill.circle" : "circle")
        color: option.checked ? Theme.accent : Theme.secondary
    }

    contentItem: Label {
        verticalAlignment: Text.AlignVCenter
        wrapMode: Text.Wrap
        text: option.text
        Accessible.ignored: true
    }

    ButtonKeys {}
}
