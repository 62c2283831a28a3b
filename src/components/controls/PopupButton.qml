import QtQuick
import Vyn

/// Shows the chosen one of several titles and offers the others in a menu. Its `text` is not drawn: the row that
/// holds the button shows it.
Clickable {
    id: button

    property var titles: []
    property int currentIndex: 0
    /// What each title means, for who rests on it.
    property var hints: []
    /// Stands in place of the chosen title, which then can't be chosen again.
    property string label
    /// That of the chosen title.
    readonly property real titleWidth: Math.ceil(title.implicitWidth) + 38

    /// The person wants another title. It shows once `currentIndex` says so.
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
        // A new menu each time, so that its rows show the choice as it is now.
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
