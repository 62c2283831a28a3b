import QtQuick
import QtQuick.Templates as T
import Vyn

/// A sheet with the permissions in a group. Each change takes effect immediately.
Sheet {
    id: sheet

    required property Conversation conversation
    readonly property GroupPermissionsModel rules: GroupPermissionsModel {
        conversation: sheet.conversation
    }

    implicitWidth: 410
    implicitHeight: Math.max(375, implicitContentHeight + 36)
    padding: 18
    topPadding: 18
    closePolicy: rules.changing.running ? T.Popup.NoAutoClose : T.Popup.CloseOnEscape
    mainButton: done

    component Rule: Item {
        id: rule

        property alias title: label.text
        property alias titles: button.titles
        property alias chosen: button.currentIndex
        property alias buttonWidth: button.width

        signal activated(int index)

        width: parent ? parent.width : 0
        height: 44

        Label {
            id: label

            anchors.verticalCenter: parent.verticalCenter
            opacity: rule.enabled ? 1 : Theme.disabledOpacity
            Accessible.ignored: true
        }

        PopupButton {
            id: button

            anchors.right: parent.right
            anchors.verticalCenter: parent.verticalCenter
            width: 126
            text: rule.title
            onActivated: index => rule.activated(index)
        }
    }

    component AdminRule: Rule {
        property bool onlyAdmins: false

        signal chose(bool onlyAdmins)

        titles: [qsTr("All members"), qsTr("Admins only")]
        chosen: onlyAdmins ? 1 : 0
        onActivated: index => chose(index === 1)
    }

    contentItem: FocusScope {
        focus: true
        implicitHeight: column.height

        Column {
            id: column

            width: parent.width
            enabled: !sheet.rules.changing.running
            spacing: Theme.space14

            Item {
                width: parent.width
                height: done.height

                Label {
                    anchors.verticalCenter: parent.verticalCenter
                    style: Label.Title2
                    text: qsTr("Group permissions")
                    Accessible.role: Accessible.Heading
                }

                Spinner {
                    anchors.right: done.left
                    anchors.rightMargin: Theme.space10
                    anchors.verticalCenter: parent.verticalCenter
                    visible: sheet.rules.changing.running
                }

                Button {
                    id: done

                    anchors.right: parent.right
                    focus: true
                    text: qsTr("Done")
                    onClicked: sheet.close()
                }
            }

            SettingsGroup {
                visible: sheet.rules.available
                spacing: Theme.space8
                shadow: false
                title: qsTr("Who can…")

                AdminRule {
                    title: qsTr("Send messages")
                    onlyAdmins: sheet.rules.onlyAdminsSend
                    onChose: only => sheet.rules.setOnlyAdminsSend(only)
                }

                AdminRule {
                    title: qsTr("Add members")
                    enabled: sheet.rules.canChangeAdding
                    onlyAdmins: sheet.rules.onlyAdminsAdd
                    onChose: only => sheet.rules.setOnlyAdminsAdd(only)
                }

                AdminRule {
                    title: qsTr("Mention everyone")
                    onlyAdmins: sheet.rules.onlyAdminsMentionAll
                    onChose: only => sheet.rules.setOnlyAdminsMentionAll(only)
                }
            }

            Column {
                width: parent.width
                visible: sheet.rules.available
                topPadding: Theme.space6
                spacing: Theme.space10

                DetailCard {
                    shadow: false

                    Rule {
                        title: qsTr("Joining by invitation")
                        buttonWidth: 168
                        titles: sheet.rules.policies
                        chosen: sheet.rules.policy
                        onActivated: index => sheet.rules.setPolicy(index)
                    }
                }

                Label {
                    x: Theme.cardInset
                    width: parent.width - 2 * x
                    visible: !sheet.rules.canChangeAdding
                    style: Label.Footnote
                    color: Theme.secondary
                    wrapMode: Text.Wrap
                    text: qsTr("Only admins can add members directly with this setting.")
                }
            }

            Label {
                width: parent.width
                visible: !sheet.rules.available
                wrapMode: Text.Wrap
                text: qsTr("Group permissions are unavailable.")
            }

            FailureText {
                width: parent.width
                style: Label.Callout
                text: sheet.rules.changing.error
            }
        }
    }
}
