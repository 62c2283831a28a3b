import QtQuick
import QtQuick.Templates as T
import Vyn

/// The messages or the selected text that a question is about. A long text can be scrolled.
Rectangle {
    id: quote

    required property string text
    property bool removable: false

    signal removed

    height: Math.min(words.height, 134) + 2 * Theme.space12
    radius: Theme.fileCardRadius
    color: Theme.codeFill

    Flickable {
        id: page

        anchors.fill: parent
        anchors.margins: Theme.space12
        anchors.rightMargin: quote.removable ? 36 : Theme.space12
        clip: contentHeight > height
        contentHeight: words.height
        boundsBehavior: Flickable.StopAtBounds
        T.ScrollBar.vertical: ScrollBar {}

        SelectableText {
            id: words

            width: page.width
            style: Label.Callout
            text: quote.text
        }
    }

    RoundButton {
        anchors.right: parent.right
        anchors.top: parent.top
        anchors.margins: Theme.space6
        size: 24
        glass: false
        visible: quote.removable
        icon.width: 16
        icon.name: "xmark.circle.fill"
        icon.color: Theme.secondary
        text: qsTr("Remove")
        onClicked: quote.removed()
    }
}
