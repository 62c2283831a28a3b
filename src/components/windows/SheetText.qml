import QtQuick
import QtQuick.Templates as T
import Vyn

/// The text of a sheet, which scrolls where the window is too low for it.
Flickable {
    id: flickable

    property alias text: label.text

    implicitHeight: text === "" ? 0 : label.height
    contentHeight: label.height
    interactive: contentHeight > height
    clip: interactive
    boundsBehavior: Flickable.StopAtBounds

    // Whoever is asked has to see that there is more to read.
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
