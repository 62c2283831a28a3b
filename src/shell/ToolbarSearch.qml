import QtQuick
import Vyn

/// The search field above the lists in the sidebar. Escape clears it and returns the focus. Its children are
/// shown at its end while it is empty.
SearchField {
    id: search

    default property alias menu: end.data

    /// Emitted to return the focus.
    signal abandoned
    /// Emitted to move the focus to the list.
    signal passed

    leftPadding: mirrored ? 38 : sides + iconRoom
    rightPadding: mirrored ? sides + iconRoom : 38
    Keys.onDownPressed: passed()
    Keys.onEscapePressed: {
        clear();
        focus = false;
        abandoned();
    }

    Item {
        id: end

        anchors.right: parent.right
        anchors.rightMargin: Theme.space6
        anchors.verticalCenter: parent.verticalCenter
        width: 28
        height: 28
        visible: search.written === ""
    }

    RoundButton {
        anchors.fill: end
        visible: search.written !== ""
        glass: false
        text: qsTr("Clear")
        icon.name: "xmark.circle.fill"
        icon.width: 16
        icon.color: Theme.secondary
        onClicked: search.clear()
    }
}
