import QtQuick
import Vyn

/// The engines that can run an agent on its computer, for choosing one.
Column {
    id: options

    required property RowModelBase engines
    required property bool updating

    signal chosen(int engine)
    signal checkWanted

    Item {
        width: parent.width
        height: 26

        Label {
            anchors.verticalCenter: parent.verticalCenter
            style: Label.Headline
            text: qsTr("Runtime")
            Accessible.role: Accessible.Heading
        }

        Spinner {
            anchors.right: parent.right
            anchors.verticalCenter: parent.verticalCenter
            visible: options.updating
        }

        Button {
            anchors.right: parent.right
            implicitHeight: 26
            visible: !options.updating
            text: qsTr("Check again")
            onClicked: options.checkWanted()
        }
    }

    Repeater {
        model: options.engines

        Clickable {
            id: row

            required property int engine
            required property string title
            required property string readiness
            required property bool current
            required property bool available

            width: options.width
            height: 36
            enabled: current || (available && !options.updating)
            // A row has to remain a tab stop while it has the focus, otherwise Qt complains.
            focusPolicy: current && !activeFocus ? Qt.NoFocus : Qt.TabFocus
            // Don't fade disabled rows, so that the reason in them stays legible.
            opacity: down && !current ? Theme.pressedOpacity : 1
            text: title
            Accessible.ignored: current
            Accessible.description: readiness
            onClicked: current || options.chosen(engine)

            contentItem: Item {
                Label {
                    anchors.verticalCenter: parent.verticalCenter
                    opacity: row.enabled ? 1 : Theme.disabledOpacity
                    text: row.title
                    Accessible.ignored: true
                }

                Row {
                    anchors.right: parent.right
                    anchors.verticalCenter: parent.verticalCenter
                    spacing: Theme.space10

                    Label {
                        anchors.verticalCenter: parent.verticalCenter
                        style: Label.Callout
                        color: Theme.secondary
                        text: row.readiness
                        Accessible.ignored: true
                    }

                    Icon {
                        visible: row.current
                        size: 17
                        name: "checkmark"
                        color: Theme.accent
                    }
                }
            }

            FocusRing {
                around: Theme.listRowRadius
                visible: row.visualFocus
            }

            // The engine in use isn't a button, but Qt 6.4 always reports a button's own role to screen
            // readers. This item has the right role.
            Item {
                anchors.fill: parent
                visible: row.current
                Accessible.role: Accessible.RadioButton
                Accessible.name: row.title
                Accessible.description: row.readiness
                Accessible.checked: true
            }
        }
    }
}
