import QtQuick
import Vyn

/// A capsule-shaped button with a title and, if `icon.name` is set, an icon. While it is `busy`, it shows a
/// spinner instead of the title and can't be pressed.
Clickable {
    id: button

    enum Kind { Quiet, Main, Accent, Destructive, Glass }

    property int kind: Button.Quiet
    property bool busy: false
    readonly property bool destructive: kind === Button.Destructive
    readonly property bool plain: kind === Button.Quiet || kind === Button.Glass
    property color ink: plain ? Theme.ink : kind === Button.Main ? Theme.mainButtonText : Theme.accentText

    implicitWidth: Math.ceil(content.implicitWidth) + 30
    implicitHeight: kind === Button.Glass ? 36 : 32
    opacity: !enabled ? Theme.disabledOpacity : down ? Theme.pressedOpacity : 1

    Keys.onSpacePressed: event => event.accepted = busy

    background: Rectangle {
        radius: height / 2
        color: {
            switch (button.kind) {
            case Button.Main:
                return Theme.mainButton;
            case Button.Accent:
                return Theme.accentFill;
            case Button.Destructive:
                return Theme.redFill;
            case Button.Glass:
                return "transparent";
            default:
                return button.hovered && !button.down && button.enabled ? Theme.buttonHover : Theme.buttonFill;
            }
        }

        Loader {
            anchors.fill: parent
            active: button.kind === Button.Glass
            sourceComponent: Surface {
                material: Surface.Glass
            }
        }

        FocusRing {
            around: parent.radius
            visible: button.visualFocus
        }
    }

    contentItem: Item {
        Row {
            id: content

            anchors.centerIn: parent
            spacing: 6
            opacity: button.busy ? 0 : 1

            Icon {
                anchors.verticalCenter: parent.verticalCenter
                visible: button.icon.name !== ""
                name: button.icon.name
                color: button.ink
            }

            Label {
                anchors.verticalCenter: parent.verticalCenter
                style: Label.Callout
                font.weight: Font.Medium
                color: button.ink
                text: button.text
            }
        }

        Loader {
            anchors.centerIn: parent
            active: button.busy
            sourceComponent: Spinner {
                color: button.ink
            }
        }
    }

    MouseArea {
        anchors.fill: parent
        enabled: button.busy
    }
}
