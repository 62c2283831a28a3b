import QtQuick
import QtQuick.Templates as T
import Vyn

/// The text field for a message. It grows with its text up to a limit, and then scrolls.
FocusScope {
    id: field

    required property Conversation conversation
    required property MentionCandidates candidates
    required property bool sendsOnReturn
    /// The name of the chat.
    required property string recipient
    readonly property bool composing: input.composing

    signal submitted
    /// Emitted for keys that scroll the messages.
    signal paged(int key)

    /// Replaces the selection.
    function insert(text: string) {
        input.insert(text);
    }

    implicitHeight: Math.min(Math.max(Math.ceil(area.contentHeight) + 8, 28), 145)

    ComposerInput {
        id: input

        conversation: field.conversation
        candidates: field.candidates
        sendsOnReturn: field.sendsOnReturn
        document: area.textDocument
        selectionStart: area.selectionStart
        selectionEnd: area.selectionEnd
        composing: area.preeditText !== ""
        onSubmitted: field.submitted()
        onSelected: (start, end) => area.select(start, end)
    }

    Binding {
        target: field.candidates
        property: "composed"
        value: area.preeditText
    }

    Flickable {
        anchors.fill: parent
        clip: contentHeight > height
        interactive: contentHeight > height
        boundsBehavior: Flickable.StopAtBounds
        ScrollBar.vertical: ScrollBar {}

        T.TextArea.flickable: T.TextArea {
            id: area

            focus: true
            // The letters are at the bottom of their lines, so they need more space below them.
            topPadding: 3
            bottomPadding: 5
            leftPadding: 5
            rightPadding: 5
            wrapMode: TextEdit.Wrap
            textFormat: TextEdit.PlainText
            tabStopDistance: 36
            selectByMouse: true
            font.family: Theme.textFamily
            font.pixelSize: 14
            font.letterSpacing: -0.05
            color: Theme.ink
            selectionColor: Theme.accentFill
            selectedTextColor: Theme.accentText
            cursorDelegate: TextCursor {}
            Accessible.name: qsTr("Message %1").arg(field.recipient)
            Accessible.description: input.spoken
            Component.onCompleted: FieldDirection.followLines(textDocument)
            // Otherwise, Escape would close a pane beside the chat instead of the list of names.
            Keys.onShortcutOverride: event => event.accepted = event.key === Qt.Key_Escape && field.candidates.rows.count > 0
            Keys.onPressed: event => {
                const pages = event.key === Qt.Key_PageUp || event.key === Qt.Key_PageDown;
                const ends = length === 0 && event.modifiers & Qt.ControlModifier && (event.key === Qt.Key_Home || event.key === Qt.Key_End);
                event.accepted = pages || ends || input.press(event.key, event.modifiers);
                if (pages || ends)
                    field.paged(event.key);
            }
            Keys.onTabPressed: event => {
                if (!input.press(event.key, event.modifiers))
                    nextItemInFocusChain(true).forceActiveFocus(Qt.TabFocusReason);
            }
            Keys.onBacktabPressed: nextItemInFocusChain(false).forceActiveFocus(Qt.BacktabFocusReason)

            Label {
                x: area.leftPadding
                width: area.width - 2 * x
                anchors.verticalCenter: parent.verticalCenter
                visible: area.length === 0 && area.preeditText === ""
                horizontalAlignment: area.effectiveHorizontalAlignment
                color: Theme.tertiary
                elide: Text.ElideRight
                text: area.Accessible.name
                Accessible.ignored: true
            }

            // Accepts text from other programs. Files are dropped on the whole chat, including those that are
            // still being loaded and have no URL yet.
            DropArea {
                anchors.fill: parent
                onEntered: drag => drag.accepted = drag.formats.includes("text/plain") && !drag.urls.some(address => address.toString().startsWith("file:"))
                onPositionChanged: drag => area.cursorPosition = area.positionAt(drag.x, drag.y)
                onDropped: drop => {
                    area.deselect();
                    input.insert(drop.text);
                    // Moving the text would delete it in the other program.
                    drop.accept(Qt.CopyAction);
                    area.forceActiveFocus();
                    area.Window.window.requestActivate();
                }
            }

            // The same line spacing as in the messages
            LineSpacing {
                document: area.textDocument
                line: 20
            }

            EditMenu {
                function canPaste(): bool {
                    return area.canPaste || input.canPaste();
                }

                function paste() {
                    if (!input.paste())
                        area.paste();
                }

                field: area
            }
        }
    }
}
