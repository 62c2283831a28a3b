import QtQuick
import Vyn

/// A file on an agent's computer, inside the text that mentions it.
ComputerFileButton {
    required property MessageMarkdown markdown
    required property bool quoted

    widest: markdown.widthOf(quoted)
    ink: markdown.ink
    conversation: markdown.conversation
    messageId: markdown.messageId
}
