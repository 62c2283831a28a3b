import QtQuick
import Vyn

/// The locked vault, and the button that opens it.
FocusScope {
    id: landing

    required property VaultStore store
    readonly property bool asksPassword: store.askingPassword

    clip: true
    onAsksPasswordChanged: asksPassword && question.make(landing).open()

    VaultBackground {
        anchors.fill: parent
        color: Theme.vaultBackground
        dotColor: Theme.vaultDot
        glowColor: Theme.vaultGlow
    }

    Column {
        anchors.centerIn: parent
        width: parent.width - 2 * Theme.space24
        spacing: Theme.space14

        Rectangle {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 88
            height: 88
            radius: 24
            color: Theme.vaultTile
            border.width: 1
            border.color: Theme.vaultEdge

            Icon {
                anchors.centerIn: parent
                size: 48
                name: VynIcon.vault
                color: Theme.vaultInk
            }
        }

        Label {
            width: parent.width
            style: Label.Display
            font.pixelSize: 30
            lineHeight: 36
            horizontalAlignment: Text.AlignHCenter
            color: Theme.vaultInk
            text: qsTr("Vault")
            Accessible.role: Accessible.Heading
        }

        Label {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            color: Theme.vaultSecondary
            text: qsTr("Unlock to view your personal information,\npayment cards and logins.")
        }

        Item {
            width: parent.width
            height: unlock.height + Theme.space8

            Clickable {
                id: unlock

                anchors.horizontalCenter: parent.horizontalCenter
                anchors.bottom: parent.bottom
                implicitWidth: title.implicitWidth + 2 * Theme.space24
                implicitHeight: 38
                focus: true
                enabled: !landing.store.busy
                text: landing.store.writing ? qsTr("Finishing changes…") : landing.store.busy ? qsTr("Unlocking…") : qsTr("Unlock Vault")
                onClicked: landing.store.startUnlocking()

                background: Rectangle {
                    radius: height / 2
                    color: Theme.vaultInk

                    FocusRing {
                        around: parent.radius
                        visible: unlock.visualFocus
                    }
                }

                contentItem: Item {
                    Row {
                        id: title

                        anchors.centerIn: parent
                        spacing: Theme.space8

                        Icon {
                            anchors.verticalCenter: parent.verticalCenter
                            size: 18
                            name: "lock.open"
                            color: Theme.vaultButtonText
                        }

                        Label {
                            anchors.verticalCenter: parent.verticalCenter
                            font.weight: Font.Medium
                            color: Theme.vaultButtonText
                            text: unlock.text
                            Accessible.ignored: true
                        }
                    }
                }
            }
        }

        OutcomeText {
            width: parent.width
            style: Label.Callout
            horizontalAlignment: Text.AlignHCenter
            color: Theme.vaultInk
            text: landing.store.error
        }
    }

    PopupFactory {
        id: question

        OwnerPasswordSheet {
            store: landing.store
        }
    }
}
