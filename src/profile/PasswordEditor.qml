import QtQuick
import QtQuick.Templates as T
import Vyn

/// Changes the account's password, or sets its first one.
Sheet {
    id: sheet

    required property OwnProfileModel profile
    /// Counts code points, like the service.
    readonly property bool isShort: Array.from(fresh.text).length < 8

    implicitWidth: 360
    padding: 22
    topPadding: 22
    mainButton: save
    closePolicy: profile.busy ? T.Popup.NoAutoClose : T.Popup.CloseOnEscape
    onAboutToShow: {
        for (const field of [current, fresh, again])
            field.clear();
        profile.changingPassword.error = "";
        (profile.hasPassword ? current : fresh).forceActiveFocus();
    }

    component Secret: SecretField {
        width: parent.width
    }

    component Problem: FailureText {
        width: parent.width
        style: Label.Footnote
    }

    Connections {
        target: sheet.profile

        function onPasswordChanged() {
            sheet.close();
        }
    }

    contentItem: FocusScope {
        focus: true
        implicitHeight: column.height
        enabled: !sheet.profile.busy

        Column {
            id: column

            width: parent.width
            spacing: Theme.space12

            Label {
                style: Label.Title2
                text: sheet.profile.hasPassword ? qsTr("Change Password") : qsTr("Set Password")
                Accessible.role: Accessible.Heading
            }

            Label {
                width: parent.width
                elide: Text.ElideMiddle
                color: Theme.secondary
                text: sheet.profile.email === "" ? sheet.profile.label : sheet.profile.email
            }

            Label {
                width: parent.width
                wrapMode: Text.Wrap
                color: Theme.secondary
                text: qsTr("After saving, you may need to sign in again on your other devices.")
            }

            Secret {
                id: current

                visible: sheet.profile.hasPassword
                placeholderText: qsTr("Current password")
            }

            Secret {
                id: fresh

                placeholderText: qsTr("New password (at least 8 characters)")
            }

            Secret {
                id: again

                placeholderText: qsTr("Confirm new password")
            }

            Problem {
                text: {
                    if (sheet.isShort && fresh.text !== "" && !fresh.activeFocus)
                        return qsTr("Use at least 8 characters.");
                    return again.text !== "" && again.text !== fresh.text ? qsTr("Passwords don’t match.") : "";
                }
            }

            Problem {
                text: sheet.profile.changingPassword.error
            }

            Item {
                width: parent.width
                height: save.height

                Spinner {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: sheet.profile.busy
                }

                Row {
                    anchors.right: parent.right
                    spacing: Theme.space8

                    Button {
                        text: qsTr("Cancel")
                        onClicked: sheet.close()
                    }

                    Button {
                        id: save

                        kind: Button.Main
                        enabled: !sheet.isShort && again.text === fresh.text && (!sheet.profile.hasPassword || current.text !== "")
                        text: qsTr("Save")
                        onClicked: sheet.profile.changePassword(current.text, fresh.text)
                    }
                }
            }
        }
    }
}
