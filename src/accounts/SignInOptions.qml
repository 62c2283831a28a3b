import QtQuick
import Vyn

/// The ways to sign in without a phone: a code sent by e-mail, or the web browser.
FocusScope {
    id: view

    required property AppStateViewModel model
    readonly property bool busy: model.busy

    signal back

    implicitWidth: 280
    implicitHeight: Math.max(350, problem.y + problem.height + 54)

    Keys.onReturnPressed: form.submit()
    Keys.onEnterPressed: form.submit()

    SignInOptionsViewModel {
        id: form

        model: view.model
        onFieldWanted: {
            step.item.field.forceActiveFocus();
            // Typing replaces the wrong code.
            if (sent)
                step.item.field.selectAll();
        }
    }

    Item {
        id: header

        x: Theme.space20
        y: 31
        width: parent.width - 2 * x
        height: 28

        RoundButton {
            id: leave

            size: 28
            glass: false
            icon.name: "chevron.left"
            text: qsTr("Back to QR code")
            enabled: !view.busy
            onClicked: view.back()

            EscapeShortcut {
                button: leave
            }
        }

        Label {
            anchors.centerIn: parent
            style: Label.Headline
            text: form.sent ? qsTr("Check your email") : qsTr("Sign in")
            Accessible.role: Accessible.Heading
        }
    }

    Loader {
        id: step

        anchors.top: header.bottom
        anchors.topMargin: Theme.space14
        anchors.left: header.left
        anchors.right: header.right
        focus: true
        sourceComponent: form.sent ? codeStep : emailStep
    }

    SignInError {
        id: problem

        anchors.top: step.bottom
        anchors.topMargin: Theme.space6
        anchors.left: step.left
        anchors.right: step.right
        height: implicitHeight * visible
        visible: text !== "" && !form.asked
        maximumLineCount: 8
        elide: Text.ElideRight
        model: view.model
    }

    Row {
        id: footer

        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        anchors.bottomMargin: Theme.space14
        spacing: Theme.space14
        enabled: !view.busy

        LinkButton {
            small: true
            text: qsTr("Terms of service")
            onClicked: form.openTerms()
        }

        LinkButton {
            small: true
            text: qsTr("Privacy policy")
            onClicked: form.openPrivacy()
        }
    }

    Component {
        id: emailStep

        Column {
            readonly property Item field: email

            spacing: Theme.space10

            TextField {
                id: email

                width: parent.width
                capsule: true
                focus: true
                iconName: "envelope"
                placeholderText: qsTr("Email address")
                inputMethodHints: Qt.ImhEmailCharactersOnly | Qt.ImhNoAutoUppercase | Qt.ImhNoPredictiveText
                readOnly: view.busy
                error: form.asked ? view.model.error : ""
                text: form.email
                onTextEdited: form.email = text
            }

            Button {
                width: parent.width
                height: 36
                kind: Button.Accent
                text: qsTr("Send code")
                enabled: form.complete
                busy: view.busy
                onClicked: form.submit()
            }

            Row {
                width: parent.width
                spacing: Theme.space12

                Separator {
                    anchors.verticalCenter: parent.verticalCenter
                    width: (parent.width - or.width) / 2 - parent.spacing
                }

                Label {
                    id: or

                    style: Label.Callout
                    color: Theme.secondary
                    text: qsTr("or")
                }

                Separator {
                    anchors.verticalCenter: parent.verticalCenter
                    width: (parent.width - or.width) / 2 - parent.spacing
                }
            }

            Button {
                width: parent.width
                height: 36
                icon.name: "safari"
                text: qsTr("Continue in browser")
                enabled: !view.busy
                onClicked: view.model.startBrowser()
            }

            Label {
                anchors.horizontalCenter: parent.horizontalCenter
                style: Label.Callout
                color: Theme.secondary
                text: qsTr("Google, Apple or a saved account")
            }
        }
    }

    Component {
        id: codeStep

        Column {
            readonly property Item field: code

            spacing: Theme.space10

            Column {
                width: parent.width
                bottomPadding: Theme.space4
                spacing: Theme.space4

                Label {
                    width: parent.width
                    horizontalAlignment: Text.AlignHCenter
                    color: Theme.secondary
                    text: qsTr("Enter the six-digit code sent to")
                }

                Label {
                    width: parent.width
                    horizontalAlignment: Text.AlignHCenter
                    wrapMode: Text.WrapAnywhere
                    maximumLineCount: 2
                    elide: Text.ElideRight
                    color: Theme.secondary
                    text: form.address
                }
            }

            TextField {
                id: code

                width: parent.width
                capsule: true
                focus: true
                horizontalAlignment: TextInput.AlignHCenter
                font.pixelSize: 18
                font.weight: Font.Medium
                font.letterSpacing: 3
                placeholderText: "– – – – – –"
                Accessible.name: qsTr("Six-digit code")
                // Disable input methods, because their letters and full-width digits aren't valid in a code.
                inputMethodHints: Qt.ImhDigitsOnly | Qt.ImhHiddenText
                validator: CodeValidator {}
                readOnly: view.busy
                error: view.model.error
                text: form.code
                onTextEdited: form.code = text
            }

            Button {
                width: parent.width
                height: 36
                kind: Button.Accent
                text: qsTr("Sign in")
                enabled: form.complete
                busy: view.busy
                onClicked: form.submit()
            }

            Item {
                width: parent.width
                height: change.height + Theme.space4
                enabled: !view.busy

                LinkButton {
                    id: change

                    anchors.bottom: parent.bottom
                    text: qsTr("Change email")
                    onClicked: form.changeEmail()
                }

                LinkButton {
                    anchors.bottom: parent.bottom
                    anchors.right: parent.right
                    text: qsTr("Resend code")
                    onClicked: form.send()
                }
            }
        }
    }
}
