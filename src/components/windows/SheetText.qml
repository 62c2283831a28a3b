import QtQuick
import QtQuick.Templates as T
import Vyn

/// The text of a sheet. It scrolls if the window is too low for it.
Flickable {
    id: flickable

    property alias text: label.text

    implicitHeight: text === "" ? 0 : label.height
    contentHeight: label.height
    interactive: contentHeight > height
    clip: interactive
    boundsBehavior: Flickable.StopAtBounds

    // Always show the scroll bar, because people should notice the rest of the text before they answer.
    T.ScrollBar.vertical: ScrollBar {
        near: true
    }

    Label {
        id: label

        width: flickable.width
        wrapMode: Text.Wrap
        color: Theme.secondary
    }
}
