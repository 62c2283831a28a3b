import QtQuick
import Vyn

/// The text of a message, no wider than necessary. It is painted as a picture until it has to be selected or
/// read aloud.
Item {
    id: message

    required property var text
    required property real widest
    property color ink: Theme.ink
    property color linkInk: Theme.accent
    property string family: Theme.textFamily
    property int size: 14
    property bool selectable: true
    /// The text is written from right to left.
    readonly property bool rightToLeft: text.rightToLeft

    signal linkOpened(string link)

    width: text.large ? words.width : painted.implicitWidth
    height: text.large ? words.height : painted.implicitHeight

    PaintedText {
        id: painted

        width: implicitWidth
        height: implicitHeight
        visible: !words.item
        text: message.text
        widest: message.widest
        family: message.family
        pixelSize: message.size
        codeFamily: Theme.codeFamily
        color: message.ink
        linkColor: message.linkInk
        markerColor: Theme.secondary
        onLinkOpened: link => message.linkOpened(link)
    }

    HoverHandler {
        id: pointer

        onHoveredChanged: painted.pointed = painted.pointed && hovered
    }

    Loader {
        id: words

        /// Set by the loaded item, which is only deleted when it is no longer used.
        property bool used: false

        active: painted.needsWords || used || (message.selectable && painted.pointed)

        sourceComponent: message.text.large ? pages : edit
        onSourceComponentChanged: used = false
    }

    Component {
        id: edit

        SelectableMessageText {
            text: message.text
            widest: message.widest
            ink: message.ink
            linkInk: message.linkInk
            family: message.family
            size: message.size
            selectable: message.selectable
            onUsedChanged: words.used = used
            onLinkOpened: link => message.linkOpened(link)
        }
    }

    Component {
        id: pages

        ScrolledText {
            width: implicitWidth
            height: implicitHeight
            text: message.text
            widest: message.widest
            family: message.family
            pixelSize: message.size
            codeFamily: Theme.codeFamily
            color: message.ink
            linkColor: message.linkInk
            markerColor: Theme.secondary
            selectable: message.selectable
            selectionColor: Qt.colorEqual(message.ink, Theme.ink) ? Theme.accentFill : Theme.bubbleSelection
            selectedTextColor: Theme.accentText
            onLinkOpened: link => message.linkOpened(link)

            LinkTip {
                address: parent.hiddenAddress
                hover: pointer
            }
        }
    }
}
