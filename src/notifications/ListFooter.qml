import QtQuick
import Vyn

/// The footer of a list: a spinner, a button to load more rows, or a text if there are no rows.
Item {
    id: foot

    property bool loading: false
    property bool more: false
    /// The button stays visible while further rows are loading.
    property bool keepsButton: false
    /// The text if there are no rows; otherwise empty.
    property string emptyTitle

    /// `byKeyboard` means that the button had the focus and disappears, so another item needs the focus.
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
