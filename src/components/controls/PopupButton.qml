import QtQuick
import Vyn

/// Shows the selected one of several titles, and offers the others in a menu. Its own `text` isn't drawn,
/// because the row around the button shows it.
Clickable {
    id: button

    property var titles: []
    property int currentIndex: 0
    /// The tooltips of the titles.
    property var hints: []
    /// Shown instead of the selected title, which is then disabled in the menu.
    property string label
    /// The width that the selected title needs.
    readonly property real titleWidth: Math.ceil(title.implicitWidth) + 38

    /// Emitted when the person selects another title. The button doesn't change `currentIndex` itself.
    signal activated(int index)

    implicitWidth: 120
    implicitHeight: 28
    opacity: !enabled ? Theme.disabledOpacity : down ? Theme.pressedOpacity : 1
    Accessible.role: Accessible.ComboBox
    Accessible.name: text
    Accessible.description: title.text
    Keys.onDownPressed: clicked()
    Keys.onUpPressed: clicked()
    onClicked: {
        // Create a new menu each time, so that it shows the current selection.
        menu.active = false;
        menu.active = true;
        menu.item.openUnder(button);
    }

    background: Rectangle {
        radius: Theme.popupButtonRadius
        color: button.hovered && button.enabled ? Theme.buttonHover : Theme.popupFill

        FocusRing {
            around: parent.radius
            visible: button.visualFocus
        }
    }

    contentItem: Item {
        Label {
            id: title

            anchors.verticalCenter: parent.verticalCenter
            x: button.mirrored ? 26 : 12
            width: button.width - 38
            style: Label.Callout
            elide: Text.ElideRight
            text: button.label || (button.titles[button.currentIndex] ?? "")
        }

        Icon {
            anchors.verticalCenter: parent.verticalCenter
            x: button.mirrored ? 5 : button.width - width - 5
            name: "chevron.up.chevron.down"
            color: Theme.secondary
        }
    }

    Loader {
        id: menu

        active: false

        sourceComponent: Menu {
            id: choices

            Repeater {
                model: button.titles

                MenuItem {
                    required property int index
                    required property string modelData

                    text: modelData
                    checked: index === button.currentIndex
                    Accessible.description: (checked ? qsTr("Selected") + ". " : "") + Tooltip.text
                    Tooltip.text: button.hints[index] ?? ""
                    Tooltip.beside: true
                    enabled: !checked || button.label === ""
                    onTriggered: index !== button.currentIndex && button.activated(index)
                }
            }
        }
    }
}
