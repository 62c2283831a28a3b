import QtQuick
import Vyn

/// Saves an attachment. The person chooses the place.
RoundButton {
    required property MessageAttachment attachment

    size: 28
    glass: false
    icon.name: "vyn-symbol-download"
    icon.width: 17
    icon.color: Theme.secondary
    enabled: attachment.transfer === null
    text: qsTr("Save As…")
    onClicked: attachment.save()
}
