import QtQuick
import QtQuick.Templates as T
import Vyn

/// Base type of text fields with one line, with an icon and a placeholder.
T.TextField {
    id: input

    property string iconName
    property real iconSize: 18
    property real iconGap: 8
    property real sides: 11
    /// Space below the line, for example for an error message.
    property real below: 0
    readonly property bool mirrored: LayoutMirroring.enabled
    readonly property real iconRoom: iconName === "" ? 0 : iconSize + iconGap
    /// The visible text, including the letters that an input method is still composing.
    readonly property string written: preeditText === "" ? text : text.slice(0, cursorPosition) + preeditText + text.slice(cursorPosition)
    /// The text in the model. The field emits `edited` with the new text, and the model then changes `value`.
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

    // If the field has the focus from the beginning, Qt has read its input method hints too early. They
    // disable input methods for codes and passwords.
    Component.onCompleted: activeFocus && InputMethod.update(Qt.ImEnabled)

    implicitWidth: 180
    leftPadding: mirrored ? sides : sides + iconRoom
    rightPadding: mirrored ? sides + iconRoom : sides
    // Don't let Qt centre the text: it would place Chinese and Thai characters higher than Latin ones.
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
