import QtQuick
import QtQuick.Templates as T
import Vyn

/// The mark before the title of a check box or radio button.
Icon {
    id: mark

    required property T.AbstractButton choice
    property string chosen
    property string open
    property real corners: width / 2

    x: choice.mirrored ? choice.width - width : 0
    height: choice.height
    name: choice.checked ? chosen : open
    color: choice.checked ? Theme.accentFill : Theme.tertiary

    FocusRing {
        anchors.margins: -1
        around: mark.corners
        visible: mark.choice.visualFocus
    }
}
