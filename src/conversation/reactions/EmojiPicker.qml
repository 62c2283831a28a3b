import QtQuick
import QtQuick.Templates as T
import Vyn

/// A panel with emoji that can be searched. It has to be closed by its owner after a choice.
FocusScope {
    id: picker

    /// Shown above the emoji while nothing is being searched.
    property Component before: null
    /// See `EmojiPickerModel`.
    property alias faces: model.faces
    property alias pack: model.pack

    signal chosen(string emoji)

    /// Clears the search, and scrolls to the top.
    function clear() {
        field.clear();
        grid.positionViewAtBeginning();
    }

    /// Resets the picker when it opens, and gives it the focus.
    function begin() {
        clear();
        // With any other reason, the field of the message would clear its selection, which the emoji should
        // replace.
        field.forceActiveFocus(Qt.PopupFocusReason);
    }

    implicitWidth: 304
    implicitHeight: 236

    EmojiPickerModel {
        id: model

        search: field.written
    }

    SearchField {
        id: field

        width: parent.width
        compact: true
        focus: true
        scope: qsTr("Search emoji")
        Keys.onDownPressed: grid.forceActiveFocus(Qt.TabFocusReason)
        onAccepted: {
            if (model.first !== "")
                picker.chosen(model.first);
        }
    }

    Label {
        anchors.centerIn: grid
        visible: model.first === ""
        style: Label.Callout
        color: Theme.secondary
        text: qsTr("No matching emoji")
    }

    GridView {
        id: grid

        anchors.top: field.bottom
        anchors.topMargin: Theme.space10
        anchors.bottom: parent.bottom
        anchors.horizontalCenter: parent.horizontalCenter
        width: 8 * cellWidth
        cellWidth: Math.floor(picker.width / 8)
        cellHeight: 38
        // Cells that are still being created in advance wouldn't notice that a search has removed them.
        cacheBuffer: 0
        clip: true
        activeFocusOnTab: true
        boundsBehavior: Flickable.StopAtBounds
        model: model.rows
        header: field.written === "" && model.pack === "" ? picker.before : null
        keyNavigationEnabled: true
        T.ScrollBar.vertical: ScrollBar {}
        Keys.onReturnPressed: picker.chosen(currentItem.emoji)
        Keys.onEnterPressed: picker.chosen(currentItem.emoji)
        Keys.onSpacePressed: picker.chosen(currentItem.emoji)
        Accessible.role: Accessible.List
        Accessible.name: qsTr("Emoji")

        delegate: Item {
            id: cell

            required property string emoji
            required property string keywords
            required property string face

            width: grid.cellWidth
            height: grid.cellHeight
            Accessible.role: Accessible.Button
            Accessible.name: keywords
            Accessible.onPressAction: picker.chosen(emoji)
            Tooltip.text: keywords

            Rectangle {
                anchors.fill: parent
                anchors.margins: 2
                radius: Theme.tileRadius
                color: pointer.containsMouse ? Theme.menuRowHover : "transparent"

                FocusRing {
                    anchors.margins: 0
                    around: Theme.tileRadius - 3
                    visible: grid.activeFocus && cell.GridView.isCurrentItem
                }
            }

            Label {
                anchors.centerIn: parent
                font.pixelSize: 24
                font.family: cell.face !== "" ? Theme.faceFamily : Theme.emojiFamily
                // Remove the selector for the coloured form, which comes from another font and would move the
                // emoji down.
                text: cell.face || cell.emoji.replace(/\ufe0f/g, "")
                Accessible.ignored: true
            }

            MouseArea {
                id: pointer

                anchors.fill: parent
                hoverEnabled: true
                onClicked: picker.chosen(cell.emoji)
            }
        }
    }
}
