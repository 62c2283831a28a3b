import QtQuick
import Vyn

/// What follows the rows of a list: that more is on its way, the way to more, or that there is nothing.
Item {
    id: foot

    property bool loading: false
    property bool more: false
    /// The list stays in reach of its button while it loads.
    property bool keepsButton: false
    /// Empty where there are rows.
    property string emptyTitle

    /// The keyboard can't stay on a button that goes.
    signal moreWanted(bool byKeyboard)

    width: ListView.view?.width ?? implicitWidth
    height: spinner.visible || button.visible ? parts.height + 2 * Theme.space16 : note.visible ? note.y + note.height : Theme.space14

    Column {
        id: parts

        y: Theme.space16
        width: parent.width
        spacing: Theme.space16

        Button {
            id: button

            anchors.horizontalCenter: parent.horizontalCenter
            visible: foot.more && (foot.keepsButton || !foot.loading)
            enabled: !foot.loading
            text: qsTr("Load more")
            onClicked: foot.moreWanted(visualFocus)
        }

        Spinner {
            id: spinner

            anchors.horizontalCenter: parent.horizontalCenter
            visible: foot.loading
        }
    }

    Label {
        id: note

        y: 100
        width: parent.width
        visible: text !== "" && !foot.loading && !foot.more
        horizontalAlignment: Text.AlignHCenter
        color: Theme.secondary
        text: foot.emptyTitle
    }
}
