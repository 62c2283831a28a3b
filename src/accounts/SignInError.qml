import QtQuick
import Vyn

/// Why the last step of signing in did not work. It takes no room while there is nothing to say.
Label {
    required property AppStateViewModel model

    visible: text !== ""
    style: Label.Callout
    horizontalAlignment: Text.AlignHCenter
    wrapMode: Text.Wrap
    color: Theme.red
    text: model.error
    Accessible.role: Accessible.Notification
}
