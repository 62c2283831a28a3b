import QtQuick
import Vyn

/// A page that a `DetailPush` shows over a panel. Its own content fills what the header leaves.
FocusScope {
    id: page

    property alias title: header.title
    property alias floating: header.floating
    /// Buttons at the end of the header.
    property alias endControls: header.endControls
    /// In the title's place.
    property alias middle: header.middle
    default property alias content: area.data
    /// False while the person has to wait here.
    property alias leavable: button.enabled

    /// The person wants to leave the page.
    signal back

    // Without a field of its own it keeps the keyboard itself.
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

            EscapePresses {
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
