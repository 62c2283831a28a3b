import QtQuick
import QtQuick.Templates as T
import Vyn

/// Shares a file by a public link, or with invited people.
Sheet {
    id: sheet

    required property LibraryList files
    required property string file
    readonly property FileAccess access: FileAccess {
        id: access

        files: sheet.files
        file: sheet.file
    }

    component Copying: LinkButton {
        required property string address
        property string title

        text: access.copied === address ? qsTr("Copied") : title
        onClicked: access.copy(address)
    }

    implicitWidth: 440
    padding: Theme.space20
    topPadding: Theme.space20
    closePolicy: access.changing ? T.Popup.NoAutoClose : T.Popup.CloseOnEscape
    mainButton: done

    contentItem: Column {
        spacing: 14

        Label {
            visible: access.name === ""
            text: qsTr("File unavailable")
        }

        Label {
            width: parent.width
            visible: access.name !== ""
            style: Label.Title2
            elide: Text.ElideMiddle
            text: access.name
            Accessible.role: Accessible.Heading
        }

        Item {
            width: parent.width
            height: 26
            visible: access.name !== "" && access.linkChecked
            enabled: !access.busy

            Label {
                id: anyone

                anchors.verticalCenter: parent.verticalCenter
                text: qsTr("Anyone with the link")
                Accessible.ignored: true
            }

            Switch {
                anchors.left: anyone.right
                anchors.leftMargin: Theme.space10
                anchors.verticalCenter: parent.verticalCenter
                text: anyone.text
                checked: access.isPublic
                onToggled: access.isPublic ? access.setPublic(false) : question.open()
            }

            Copying {
                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
                visible: address !== ""
                address: access.link
                title: qsTr("Copy Link")
            }
        }

        Separator {
            width: parent.width
            visible: access.name !== "" && access.linkChecked
        }

        Column {
            width: parent.width
            visible: access.name !== "" && access.loaded
            enabled: !access.busy
            spacing: 14

            Item {
                width: parent.width
                height: entry.height

                TextField {
                    id: entry

                    function enter(event: KeyEvent) {
                        // Ignore auto-repeat: holding Return would close the sheet after the invitation.
                        event.accepted = event.isAutoRepeat || access.inviteEntered();
                    }

                    anchors.left: parent.left
                    anchors.right: sendInvite.visible ? sendInvite.left : parent.right
                    anchors.rightMargin: sendInvite.visible ? Theme.space8 : 0
                    focus: true
                    placeholderText: qsTr("Name or email")
                    value: access.query
                    onEdited: value => access.query = value
                    Keys.onReturnPressed: event => enter(event)
                    Keys.onEnterPressed: event => enter(event)
                    // The text is cleared after an invitation. Return to the field for the next name.
                    onValueChanged: value === "" && forceActiveFocus()
                }

                Button {
                    id: sendInvite

                    anchors.right: parent.right
                    anchors.verticalCenter: parent.verticalCenter
                    visible: access.isAddress
                    text: qsTr("Send Invite")
                    onClicked: access.inviteAddress()
                }
            }

            OutcomeText {
                color: Theme.secondary
                text: access.searchFailed ? qsTr("Couldn’t search accounts.") : ""
            }

            Flickable {
                width: parent.width
                height: Math.min(210, rows.height)
                visible: rows.height > 0
                contentHeight: rows.height
                clip: true
                boundsBehavior: Flickable.StopAtBounds

                T.ScrollBar.vertical: ScrollBar {}

                Column {
                    id: rows

                    width: parent.width
                    spacing: Theme.space10

                    Repeater {
                        model: access.matches

                        FilePersonRow {
                            id: match

                            required property string person
                            required property string username
                            required property bool invited

                            width: rows.width
                            aside: username === "" ? "" : "@" + username

                            Button {
                                height: 26
                                enabled: !match.invited
                                text: qsTr("Invite")
                                onClicked: access.invite(match.person)
                            }
                        }
                    }

                    Separator {
                        width: parent.width
                        visible: access.matches.count > 0 && access.invitations.count > 0
                    }

                    Repeater {
                        model: access.invitations

                        FilePersonRow {
                            id: one

                            required property string invitation
                            required property bool accepted
                            required property string link

                            width: rows.width
                            below: accepted ? qsTr("Accepted") : qsTr("Pending")

                            Copying {
                                anchors.verticalCenter: parent.verticalCenter
                                visible: address !== ""
                                address: one.link
                                title: qsTr("Copy Invite")
                            }

                            Button {
                                height: 26
                                text: qsTr("Remove")
                                onClicked: {
                                    removal.invitation = one.invitation;
                                    removal.who = one.name;
                                    removal.open();
                                }
                            }
                        }
                    }
                }
            }
        }

        Button {
            visible: access.name !== "" && !access.loaded && !access.operation.running
            text: qsTr("Reload Access")
            onClicked: access.reload()
        }

        FailureText {
            width: parent.width
            visible: access.name !== "" && text !== ""
            style: Label.Callout
            text: access.operation.error
        }

        Item {
            width: parent.width
            height: done.height

            Spinner {
                anchors.verticalCenter: parent.verticalCenter
                visible: access.operation.running
            }

            Button {
                id: done

                anchors.right: parent.right
                kind: Button.Accent
                enabled: !access.changing
                text: qsTr("Done")
                onClicked: sheet.close()
            }
        }

        Confirmation {
            id: question

            z: 1
            title: qsTr("Allow anyone with the link to open this file?")
            text: qsTr("No sign-in required.")
            action: qsTr("Allow")
            onAccepted: access.setPublic(true)
        }

        Confirmation {
            id: removal

            property string invitation
            property string who

            z: 1
            title: qsTr("Remove access?")
            text: access.isPublic ? qsTr("%1 can still open this file with the shared link.").arg(who) : who
            action: qsTr("Remove")
            destructive: true
            onAccepted: access.remove(invitation)
        }
    }
}
