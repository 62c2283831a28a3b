import QtQuick
import QtQuick.Templates as T
import Vyn

/// A form's field for several lines. It grows with its text up to `maximumLines`, and then scrolls.
FocusScope {
    id: area

    property alias text: input.text
    property alias cursorPosition: input.cursorPosition
    property alias placeholderText: placeholder.text
    /// The name for screen readers, for fields with a separate title.
    property string name: placeholderText
    property alias readOnly: input.readOnly
    property alias inputMethodHints: input.inputMethodHints
    /// Space at the end of the lines, for example for a button.
    property real endRoom: 0
    property int minimumLines: 3
    property int maximumLines: 8
    /// Return submits the form, and Shift+Return begins a new line.
    property bool submits: false
    /// Shows the focus by a thicker border. Not needed in a form with hardly more than this field.
    property bool showsFocus: true
    property bool wrong: false
    property alias plate: plate
    /// An input method is composing letters, which aren't part of the text yet.
    readonly property bool composing: input.preeditText !== ""
    readonly property var look: Theme.textStyles[Label.Body]

    signal submitted
    /// Emitted when the person has changed the text. Don't compare `text` with the original for this: the
    /// field replaces special spaces by ordinary ones.
    signal textEdited

    implicitWidth: 180
    implicitHeight: Math.min(Math.max(input.contentHeight, minimumLines * look.line), maximumLines * look.line) - look.extra + 20
    opacity: enabled ? 1 : Theme.disabledOpacity

    FieldBackground {
        id: plate

        anchors.fill: parent
        edited: input.activeFocus && area.showsFocus
        wrong: area.wrong
    }

    Flickable {
        id: page

        anchors.fill: parent
        anchors.margins: 2
        clip: contentHeight > height
        boundsBehavior: Flickable.StopAtBounds
        ScrollBar.vertical: ScrollBar {}

        T.TextArea.flickable: T.TextArea {
            id: input

            focus: true
            leftPadding: 9
            rightPadding: 9 + area.endRoom
            topPadding: 8 - area.look.extra
            bottomPadding: 8
            wrapMode: TextEdit.Wrap
            textFormat: TextEdit.PlainText
            selectByMouse: true
            font.family: Theme.textFamily
            font.pixelSize: area.look.size
            font.letterSpacing: area.look.tracking
            color: Theme.ink
            selectionColor: Theme.accentFill
            selectedTextColor: Theme.accentText
            cursorDelegate: TextCursor {}
            Accessible.name: area.name
            // A text that was set by the program has no undo history.
            onTextChanged: (canUndo || canRedo) && area.textEdited()
            Component.onCompleted: FieldDirection.followLines(textDocument)
            Keys.onReturnPressed: event => {
                event.accepted = area.submits && !(event.modifiers & Qt.ShiftModifier);
                if (event.accepted)
                    area.submitted();
            }
            Keys.onTabPressed: nextItemInFocusChain(true).forceActiveFocus(Qt.TabFocusReason)
            Keys.onBacktabPressed: nextItemInFocusChain(false).forceActiveFocus(Qt.BacktabFocusReason)

            Label {
                id: placeholder

                x: input.leftPadding
                y: 8
                width: input.width - input.leftPadding - input.rightPadding
                horizontalAlignment: input.effectiveHorizontalAlignment
                visible: input.length === 0 && input.preeditText === ""
                color: Theme.tertiary
            }

            LineSpacing {
                document: input.textDocument
                line: area.look.line
            }

            EditMenu {
                field: input
            }
        }
    }
}
