import QtQuick
import Vyn

/// The search above the lists of the sidebar. Escape clears it and gives the keyboard back. What is put into it
/// stands at its end while nothing is searched.
SearchField {
    id: search

    default property alias menu: end.data

    /// The keyboard is given back.
    signal abandoned
    /// The keyboard goes on into the list.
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
