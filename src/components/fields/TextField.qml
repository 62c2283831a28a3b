import QtQuick
import Vyn

/// A form's field for one line. An `error` is shown below it.
LineInput {
    id: field

    property string error
    property bool wrong: error !== ""
    /// Rounded ends, for the sign-in pages.
    property bool capsule: false

    sides: capsule ? 15 : 11
    implicitHeight: (capsule ? 36 : 38) + below
    below: (explanation.implicitHeight + 5) * (error !== "")
    Accessible.description: error
    // Screen readers already read the error as the description of the focused field.
    onActiveFocusChanged: activeFocus && explanation.voice.skip()

    background: Item {
        FieldBackground {
            width: parent.width
            height: parent.height - field.below
            radius: field.capsule ? height / 2 : Theme.fieldRadius
            edited: field.activeFocus
            wrong: field.wrong
        }
    }

    FailureText {
        id: explanation

        anchors.bottom: parent.bottom
        x: 12
        width: field.width - 24
        style: Label.Footnote
        maximumLineCount: 8
        elide: Text.ElideRight
        text: field.error
    }
}
