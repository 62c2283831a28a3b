import QtQuick
import Vyn

/// The link by which others connect with the person, as a QR code.
PageColumn {
    id: view

    required property AppStateViewModel model

    inset: 22
    bottomPadding: 22

    ProfileCodeModel {
        id: code

        app: view.model
    }

    Confirmation {
        id: question

        title: qsTr("Reset QR Code?")
        text: qsTr("Your previous code and link will stop working.")
        action: qsTr("Reset")
        destructive: true
        onAccepted: code.replace()
    }

    QRCodePicture {
        anchors.horizontalCenter: parent.horizontalCenter
        width: 218
        height: 218
        visible: code.link !== ""
        text: code.link
        Accessible.role: Accessible.Graphic
        Accessible.name: qsTr("Contact QR code")

        // Without a border, the edge of the white code would be invisible on a white page.
        Rectangle {
            anchors.fill: parent
            visible: !Theme.dark
            radius: 12
            border.color: Theme.separator
            color: "transparent"
        }
    }

    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: code.link !== ""
        spacing: Theme.space8

        Button {
            kind: Button.Accent
            text: code.copied ? qsTr("Copied") : qsTr("Copy Link")
            onClicked: code.copy()
        }

        Button {
            id: share

            icon.name: "square.and.arrow.up"
            text: qsTr("Share…")
            onClicked: ways.openUnder(share)

            ShareLinkMenu {
                id: ways

                link: code.link
                subject: qsTr("Vyn OS")
            }
        }

        RoundButton {
            id: more

            size: 32
            text: qsTr("More")
            icon.name: "ellipsis"
            isOpen: menu.visible
            onClicked: menu.openUnder(more)

            Menu {
                id: menu

                endsWithControl: true
                gap: 6

                MenuItem {
                    text: qsTr("Save QR Code…")
                    onTriggered: code.save()
                }

                MenuSeparator {}

                MenuItem {
                    destructive: true
                    text: qsTr("Reset QR Code…")
                    onTriggered: question.open()
                }
            }
        }
    }

    FailureText {
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
        text: code.saving.error
    }

    FailureRow {
        message: code.failed ? qsTr("Couldn’t load the current code.") : ""
        onRetried: code.load()
    }

    Item {
        width: parent.width
        height: 218
        visible: code.link === "" && !code.failed

        Spinner {
            anchors.centerIn: parent
        }
    }
}
