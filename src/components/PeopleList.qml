import QtQuick
import QtQuick.Templates as T
import Vyn

/// The rows of a `PeoplePicker`, under the headings of their sections.
ListView {
    id: list

    /// Boxes before the pictures in place of rings at the end.
    property bool boxed: false

    signal toggled(string key)

    clip: true
    activeFocusOnTab: count > 0
    keyNavigationEnabled: true
    boundsBehavior: Flickable.StopAtBounds
    highlightMoveDuration: 0
    Accessible.role: Accessible.List

    T.ScrollBar.vertical: ScrollBar {}

    section.property: "section"
    section.delegate: Label {
        required property string section

        width: list.width
        height: section === "" ? 0 : implicitHeight
        visible: section !== ""
        leftPadding: Theme.space10
        topPadding: Theme.space8
        bottomPadding: Theme.space4
        style: list.boxed ? Label.Caption : Label.Footnote
        font.weight: list.boxed ? Font.DemiBold : Font.Medium
        color: Theme.secondary
        text: section
        Accessible.role: Accessible.Heading
    }
}
