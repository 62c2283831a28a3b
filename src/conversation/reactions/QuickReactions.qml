import QtQuick
import QtQuick.Templates as T
import Vyn

/// A row of emoji in a message's menu. Selecting one adds or removes the user's reaction. The button at the
/// end opens the other emoji.
T.MenuItem {
    id: row

    /// Each with `emoji` and `own`. An empty `emoji` stands for the button that opens the others.
    required property var emoji
    property int current: 0

    signal chosen(string emoji)

    function nameOf(entry: var): string {
        if (entry.emoji === "")
            return qsTr("More emoji…");
        return (entry.own ? qsTr("Remove your %1") : qsTr("React with %1")).arg(entry.emoji);
    }

    function step(by: int) {
        current = (current + by + emoji.length) % emoji.length;
        // Screen readers don't notice that the name of a menu item has changed.
        ScreenReader.follow(cells.itemAt(current));
    }

    implicitWidth: 228
    implicitHeight: 38
    focusPolicy: Qt.TabFocus
    hoverEnabled: menu?.pointing ?? true
    Accessible.name: nameOf(emoji[current])
    Keys.onLeftPressed: step(mirrored ? 1 : -1)
    Keys.onRightPressed: step(mirrored ? -1 : 1)
    onTriggered: chosen(emoji[current].emoji)

    contentItem: Item {
        Repeater {
            id: cells

            model: row.emoji

            Rectangle {
                id: cell

                required property int index
                required property var modelData
                readonly property bool reached: row.highlighted && row.current === index

                x: 1 + index * 38
                y: 1
                width: 36
                height: 36
                radius: Theme.tileRadius
                color: modelData.own ? Theme.reactionOwn : reached ? Theme.menuRowHover : "transparent"
                Accessible.role: Accessible.Button
                Accessible.name: row.nameOf(modelData)
                Accessible.focused: row.activeFocus && row.current === index
                Accessible.onPressAction: row.chosen(modelData.emoji)
                Tooltip.text: row.nameOf(modelData)

                FocusRing {
                    anchors.margins: 0
                    around: parent.radius - 3
                    visible: row.visualFocus && row.current === cell.index
                }

                Label {
                    anchors.centerIn: parent
                    visible: text !== ""
                    font.pixelSize: 23
                    font.family: Theme.emojiFamily
                    // Remove the selector for the coloured form, which comes from another font and would move
                    // the emoji down.
                    text: cell.modelData.emoji.replace(/\ufe0f/g, "")
                    Accessible.ignored: true
                }

                Icon {
                    anchors.centerIn: parent
                    visible: cell.modelData.emoji === ""
                    size: 20
                    name: "face.smiling"
                    color: Theme.secondary
                }

                // The row itself handles the click.
                MouseArea {
                    anchors.fill: parent
                    hoverEnabled: row.hoverEnabled
                    onEntered: row.current = cell.index
                    onPressed: mouse => {
                        row.current = cell.index;
                        mouse.accepted = false;
                    }
                }
            }
        }
    }
}
