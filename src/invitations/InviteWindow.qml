import QtQuick
import Vyn

/// A sheet with a link and its QR code, which invite others to a group or to the service.
Sheet {
    id: sheet

    required property ChatStore store
    /// The group; null for an invitation to the service.
    property Conversation conversation: null
    readonly property InviteWindowModel invite: InviteWindowModel {
        store: sheet.store
        conversation: sheet.conversation
    }

    implicitWidth: 390
    padding: 22
    topPadding: 22
    mainButton: null

    component Words: OutcomeText {
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
    }

    contentItem: FocusScope {
        focus: true
        implicitHeight: page.contentHeight + foot.height

        PageColumn {
            id: page

            x: -inset
            width: parent.width + 2 * inset
            height: foot.y
            inset: Theme.space12
            spacing: Theme.space14
            topPadding: 0
            bottomPadding: 0

            Label {
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
                style: Label.Title2
                wrapMode: Text.Wrap
                maximumLineCount: 2
                elide: Text.ElideRight
                text: sheet.invite.title
                Accessible.role: Accessible.Heading
            }

            Item {
                width: parent.width
                height: 206
                visible: sheet.invite.loading.running

                Spinner {
                    anchors.centerIn: parent
                    size: 20
                }
            }

            Column {
                width: parent.width
                visible: sheet.invite.address !== "" && !sheet.invite.expired
                spacing: Theme.space10

                QRCodePicture {
                    anchors.horizontalCenter: parent.horizontalCenter
                    width: 206
                    height: 206
                    text: sheet.invite.code

                    // Without this border, the edge of the white QR code would be invisible on a white
                    // background.
                    Rectangle {
                        anchors.fill: parent
                        visible: !Theme.dark
                        radius: 12
                        color: "transparent"
                        border.color: Theme.separator
                    }
                }

                Words {
                    text: sheet.invite.explanation
                }

                SelectableText {
                    width: parent.width
                    horizontalAlignment: TextEdit.AlignHCenter
                    wrapMode: TextEdit.WrapAnywhere
                    ink: Theme.secondary
                    text: sheet.invite.address.replace("https://", "")
                }

                Words {
                    style: Label.Callout
                    color: Theme.secondary
                    text: sheet.invite.expiry
                }

                Row {
                    anchors.horizontalCenter: parent.horizontalCenter
                    topPadding: Theme.space6
                    spacing: Theme.space8

                    Button {
                        text: qsTr("Save QR Code…")
                        onClicked: sheet.invite.save()
                    }

                    Button {
                        kind: Button.Accent
                        text: sheet.invite.copied ? qsTr("Copied") : qsTr("Copy Link")
                        onClicked: sheet.invite.copy()
                    }
                }
            }

            Words {
                visible: sheet.invite.expired
                text: qsTr("This invitation expired.")
            }

            Words {
                visible: sheet.conversation !== null && !sheet.invite.loading.running && !sheet.invite.loading.failed && sheet.invite.address === ""
                text: qsTr("Invitation links are off for this group.")
            }

            Column {
                width: parent.width
                visible: sheet.conversation === null && !sheet.invite.loading.running && !sheet.invite.loading.failed && sheet.invite.address === ""
                spacing: Theme.space14

                Words {
                    text: qsTr("Create a single-use link and QR code to invite a friend. This uses one invitation.")
                }

                Button {
                    anchors.horizontalCenter: parent.horizontalCenter
                    kind: Button.Accent
                    text: qsTr("Create Invitation")
                    onClicked: sheet.invite.renew()
                }
            }
        }

        Column {
            id: foot

            anchors.bottom: parent.bottom
            width: parent.width
            topPadding: Theme.space14
            spacing: Theme.space14

            FailureText {
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
                text: sheet.invite.loading.error || sheet.invite.saving.error
            }

            Button {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: sheet.invite.loading.failed || sheet.invite.expired
                text: qsTr("Refresh")
                onClicked: sheet.invite.load()
            }

            Separator {
                width: parent.width
            }

            Item {
                width: parent.width
                height: done.height

                Button {
                    visible: sheet.invite.replaceable
                    text: qsTr("Replace Link…")
                    onClicked: replacing.createObject(sheet.contentItem).open()
                }

                Button {
                    id: done

                    anchors.right: parent.right
                    text: qsTr("Done")
                    onClicked: sheet.close()
                }
            }
        }
    }

    readonly property Component replacing: Component {
        Confirmation {
            title: qsTr("Replace this group’s invitation link?")
            text: qsTr("The current link and QR code will stop working.")
            action: qsTr("Replace Link")
            destructive: true
            onAccepted: sheet.invite.renew()
            onClosed: destroy()
        }
    }
}
