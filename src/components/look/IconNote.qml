import QtQuick
import Vyn

/// A few words with an icon before them.
Item {
    id: note

    required property string iconName
    required property string text
    property alias style: words.style
    property color ink: Theme.secondary

    implicitWidth: words.x + Math.ceil(words.implicitWidth)
    implicitHeight: words.implicitHeight
    height: implicitHeight
    Accessible.role: Accessible.StaticText
    Accessible.name: text

    Icon {
        y: Math.round((words.look.line - words.look.extra - size) / 2)
        size: words.look.size + 2
        name: note.iconName
        color: note.ink
    }

    Label {
        id: words

        x: look.size + 7
        width: note.width - x
        color: note.ink
        wrapMode: Text.Wrap
        text: note.text
        Accessible.ignored: true
    }
}
