import QtQuick
import Vyn

/// Shows where an agent runs, with buttons for setting it up or moving it.
DetailCard {
    id: card

    required property VynComputer computer

    shadow: false

    Item {
        width: parent.width
        height: content.height > 0 ? content.height + 2 * content.y : 0

        Loader {
            id: content

            y: 14
            width: parent.width
            sourceComponent: {
                switch (card.computer.state) {
                case VynComputer.Cloud:
                    return cloud;
                case VynComputer.Interrupted:
                    return card.computer.movable ? interrupted : null;
                case VynComputer.Local:
                    return card.computer.reachable ? local : unknown;
                default:
                    return setup;
                }
            }
        }
    }

    Component {
        id: setup

        VynSetupStatus {
            computer: card.computer
            inDetails: true
        }
    }

    Component {
        id: local

        LocalComputerStatus {
            computer: card.computer
        }
    }

    Component {
        id: unknown

        ComputerHeading {
            icon: "desktopcomputer"
            title: qsTr("Local computer")
        }
    }

    Component {
        id: cloud

        Column {
            spacing: Theme.space12

            ComputerHeading {
                icon: "cloud"
                title: qsTr("Cloud")
            }

            MoveComputerButton {
                computer: card.computer
            }
        }
    }

    Component {
        id: interrupted

        Item {
            implicitHeight: Math.max(words.height, button.height)

            Label {
                id: words

                anchors.verticalCenter: parent.verticalCenter
                width: button.x - Theme.space8
                style: Label.Callout
                color: Theme.secondary
                wrapMode: Text.Wrap
                text: qsTr("Cloud setup is incomplete.")
            }

            Button {
                id: button

                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
                implicitHeight: 26
                text: qsTr("Continue Setup")
                onClicked: card.computer.continueMove()
            }
        }
    }
}
