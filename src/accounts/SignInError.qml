import QtQuick
import Vyn

/// Shows why the last step of the sign-in has failed. Hidden if there is no error.
FailureText {
    required property AppStateViewModel model

    style: Label.Callout
    horizontalAlignment: Text.AlignHCenter
    text: model.error
}
