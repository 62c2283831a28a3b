import QtQuick
import QtQuick.Templates as T
import Vyn

/// One line of text to edit, with the icon and the placeholder that every kind of field shares.
T.TextField {
    id: input

    property string iconName
    property real iconSize: 18
    property real iconGap: 8
    property real sides: 11
    /// Height that belongs to something under the line.
    property real below: 0
    readonly property bool mirrored: LayoutMirroring.enabled
    readonly property real iconRoom: iconName === "" ? 0 : iconSize + iconGap
    /// What the person sees: the text, with the letters that an input method is composing in it.
    readonly property string written: preeditText === "" ? text : text.slice(0, cursorPosition) + preeditText + text.slice(cursorPosition)
    /// What it edits, where that lives elsewhere: `edited` tells it.
    property string value

    signal edited(string value)

    onValueChanged: {
        if (value !== written)
            text = value;
    }
    onWrittenChanged: {
        FieldDirection.follow(input, written);
        if (written !== value)
            edited(written);
    }

    // One that has the keyboard from the beginning was asked for its hints too early: codes and passwords take no input
    // method.
    Component.onCompleted: activeFocus && InputMethod.update(Qt.ImEnabled)

    implicitWidth: 180
    leftPadding: mirrored ? sides : sides + iconRoom
    rightPadding: mirrored ? sides + iconRoom : sides
    // Qt would centre Chinese and Thai letters higher than Latin ones.
    topPadding: (height - bottomPadding - metrics.height) / 2
    bottomPadding: below + 1
    verticalAlignment: TextInput.AlignTop
    selectByMouse: true
    font.family: Theme.textFamily
    font.pixelSize: 14
    font.letterSpacing: -0.05
    color: Theme.ink
    placeholderTextColor: Theme.tertiary
    selectionColor: Theme.accentFill
    selectedTextColor: Theme.accentText
    opacity: enabled ? 1 : Theme.disabledOpacity
    Accessible.name: placeholderText
    cursorDelegate: TextCursor {}

    FontMetrics {
        id: metrics

        font: input.font
    }

    Icon {
        x: input.mirrored ? input.width - width - input.sides : input.sides
        height: input.height - input.below
        visible: name !== ""
        name: input.iconName
        size: input.iconSize
        color: Theme.secondary
    }

    Label {
        x: input.leftPadding
        width: input.width - input.leftPadding - input.rightPadding
        height: input.height - input.bottomPadding
        visible: input.length === 0 && input.preeditText === ""
        horizontalAlignment: input.effectiveHorizontalAlignment
        verticalAlignment: Text.AlignVCenter
        elide: Text.ElideRight
        font.pixelSize: input.font.pixelSize
        font.letterSpacing: input.font.letterSpacing
        color: input.placeholderTextColor
        text: input.placeholderText
    }

    EditMenu {
        field: input
    }
}
