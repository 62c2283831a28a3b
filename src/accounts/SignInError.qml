import QtQuick
import Vyn

/// Why the last step of signing in did not work. It takes no room while there is nothing to say.
FailureText {
    required property AppStateViewModel model

    style: Label.Callout
    horizontalAlignment: Text.AlignHCenter
    text: model.error
}
