import QtQuick
import Vyn

/// A page that a `DetailPush` shows over a panel. Its content fills the space below the header.
FocusScope {
    id: page

    property alias title: header.title
    property alias floating: header.floating
    /// Buttons at the end of the header.
    property alias endControls: header.endControls
    /// Items in place of the title.
    property alias middle: header.middle
    default property alias content: area.data
    /// Set this to false while the person has to stay on the page.
    property alias leavable: button.enabled

    /// Emitted when the person wants to leave the page.
    signal back

    // If the page contains no text field, it has the focus itself.
    focus: true
    Accessible.role: Accessible.Grouping
    Accessible.name: title

    DetailHeader {
        id: header

        RoundButton {
            id: button

            text: qsTr("Back")
            icon.name: "chevron.left"
            onClicked: page.back()

            EscapeShortcut {
                button: button
            }
        }
    }

    Item {
        id: area

        anchors.top: header.bottom
        anchors.bottom: parent.bottom
        width: parent.width
    }
}
