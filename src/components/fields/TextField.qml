import QtQuick
import Vyn

/// A field of a form. What is wrong with its text stands below it, in `error`.
LineInput {
    id: field

    property string error
    property bool wrong: error !== ""
    /// The form of the sign-in pages.
    property bool capsule: false

    sides: capsule ? 15 : 11
    implicitHeight: (capsule ? 36 : 38) + below
    below: (explanation.implicitHeight + 5) * (error !== "")
    Accessible.description: error
    // With the keyboard comes the description, too.
    onActiveFocusChanged: activeFocus && explanation.voice.skip()

    background: Item {
        FieldPlate {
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
