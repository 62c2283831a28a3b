import QtQuick
import QtQuick.Templates as T
import Vyn

/// A sheet that adds a contact or joins a group by a link or a QR code.
Sheet {
    id: sheet

    required property ChatStore store
    /// The list of contacts, which is updated when one is added; null in a chat.
    property ContactsStore directory: null
    /// If this is empty, the person has to provide a link or a QR code.
    property string link
    /// The close policy while nothing is in progress.
    property int closing: T.Popup.CloseOnEscape
    readonly property InvitationSheetModel way: InvitationSheetModel {
        store: sheet.store
        directory: sheet.directory
        onDone: sheet.close()
    }

    implicitWidth: 380
    closePolicy: way.busy ? T.Popup.NoAutoClose : closing
    mainButton: way.result !== "" ? done : way.link === "" ? paste : follow
    Component.onCompleted: way.link = link

    component Words: OutcomeText {
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
    }

    component Cancel: Button {
        text: qsTr("Cancel")
        onClicked: sheet.close()
    }

    component Buttons: Row {
        anchors.horizontalCenter: parent.horizontalCenter
        spacing: Theme.space8
    }

    contentItem: FocusScope {
        focus: true
        implicitHeight: Math.max(column.height, 210 - 2 * sheet.padding)

        Shortcut {
            sequence: "Ctrl+V"
            enabled: sheet.opened && paste.visible && !sheet.way.busy
            onActivated: sheet.way.paste()
        }

        DropArea {
            anchors.fill: parent
            anchors.margins: -sheet.padding
            onEntered: drag => drag.accepted = drag.hasUrls
            onDropped: drop => {
                if (sheet.way.drop(drop.urls))
                    drop.accept(Qt.CopyAction);
                else
                    drop.accepted = false;
            }
        }

        Column {
            id: column

            anchors.verticalCenter: parent.verticalCenter
            width: parent.width
            enabled: !sheet.way.busy
            spacing: 18

            Icon {
                anchors.horizontalCenter: parent.horizontalCenter
                size: 36
                name: sheet.way.result !== "" ? "checkmark.circle" : "qrcode.viewfinder"
                color: Theme.secondary
            }

            Label {
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.Wrap
                style: sheet.way.result !== "" || sheet.way.link === "" ? Label.Headline : Label.Title2
                text: {
                    if (sheet.way.result !== "")
                        return sheet.way.result;
                    if (sheet.way.link === "")
                        return qsTr("Drop a QR image or paste a link");
                    if (!sheet.way.group)
                        return qsTr("Request contact?");
                    return sheet.way.name !== "" ? sheet.way.name : qsTr("Join group?");
                }
                Accessible.role: Accessible.Heading

                // Screen readers already read the first heading when the sheet opens, so only announce the
                // later ones.
                Announcement {
                    text: sheet.way.result || sheet.way.name
                }
            }

            Column {
                width: parent.width
                visible: sheet.way.result === "" && sheet.way.link !== ""
                spacing: Theme.space8

                Words {
                    color: Theme.secondary
                    text: sheet.way.members
                }

                Words {
                    color: Theme.secondary
                    text: qsTr("As %1").arg(sheet.way.account)
                }

                Words {
                    visible: !sheet.way.group
                    text: qsTr("Once connected, your Main Vyns can message each other.")
                }
            }

            Button {
                id: done

                anchors.horizontalCenter: parent.horizontalCenter
                visible: sheet.way.result !== ""
                kind: Button.Accent
                text: qsTr("Done")
                onClicked: sheet.close()
            }

            Buttons {
                visible: sheet.way.result === "" && sheet.way.link === ""

                Cancel {}

                Button {
                    text: qsTr("Choose Image…")
                    onClicked: sheet.way.choose()
                }

                Button {
                    id: paste

                    kind: Button.Accent
                    text: qsTr("Paste")
                    onClicked: sheet.way.paste()
                }
            }

            Buttons {
                visible: sheet.way.result === "" && sheet.way.link !== ""

                Cancel {}

                Spinner {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: sheet.way.checkingGroup
                }

                Button {
                    visible: sheet.way.group && sheet.way.name === "" && !sheet.way.checkingGroup
                    text: qsTr("Retry")
                    onClicked: sheet.way.preview()
                }

                Button {
                    id: follow

                    visible: !sheet.way.group || sheet.way.name !== ""
                    enabled: visible
                    busy: sheet.way.busy
                    kind: Button.Accent
                    text: {
                        if (!sheet.way.group)
                            return qsTr("Send Request");
                        if (sheet.way.joined)
                            return qsTr("Open Chat");
                        return sheet.way.needsApproval ? qsTr("Request to Join") : qsTr("Join Group");
                    }
                    onClicked: sheet.way.accept()
                }
            }

            Spinner {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: sheet.way.busy && sheet.way.link === ""
            }

            FailureText {
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
                text: sheet.way.failure
            }
        }
    }
}
