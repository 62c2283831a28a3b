import QtQuick
import QtQuick.Templates as T
import Vyn

/// Asks for a phone number, and then for the code that was sent to it.
Sheet {
    id: sheet

    required property AccountSecurity security
    readonly property bool verifying: security.sentTo !== ""

    implicitWidth: 330
    padding: 22
    topPadding: 22
    mainButton: verifying ? verify : send
    closePolicy: T.Popup.NoAutoClose
    onAboutToShow: {
        security.beginEntry();
        number.text = security.number;
        code.text = "";
        number.forceActiveFocus();
    }
    // Don't reset this earlier, because the sheet would change while it fades out.
    onClosed: security.resetEntry()
    onVerifyingChanged: {
        if (visible)
            (verifying ? code : number).forceActiveFocus();
    }

    Connections {
        target: sheet.security

        function onVerified() {
            sheet.close();
        }
    }

    contentItem: FocusScope {
        focus: true
        implicitHeight: column.height
        enabled: !sheet.security.busy
        Keys.onEscapePressed: sheet.close()

        Column {
            id: column

            width: parent.width
            spacing: Theme.space16

            Label {
                style: Label.Title2
                text: sheet.verifying ? qsTr("Verification code") : qsTr("Phone number")
                Accessible.role: Accessible.Heading
            }

            TextField {
                id: number

                readonly property bool international: text.startsWith("+")

                width: parent.width
                visible: !sheet.verifying
                focus: true
                leftPadding: international ? sides : sides + code1.width + 19
                placeholderText: qsTr("(415) 555-0123")
                inputMethodHints: Qt.ImhDialableCharactersOnly
                Accessible.name: international ? qsTr("Phone number") : qsTr("Phone number, country code +1")
                onTextEdited: {
                    const isDigit = letter => letter >= "0" && letter <= "9";
                    const atEnd = cursorPosition === text.length;
                    let after = Array.from(text.slice(cursorPosition)).filter(isDigit).length;
                    sheet.security.number = text;
                    const entry = sheet.security.entry(text);
                    if (text !== entry) {
                        text = entry;
                        // Keep the cursor directly behind the same digit. Behind a bracket or hyphen,
                        // Backspace would only delete that sign, which is then inserted again.
                        let place = text.length;
                        while (!atEnd && place > 0 && (after > 0 || !isDigit(text[place - 1])))
                            after -= isDigit(text[--place]) ? 1 : 0;
                        cursorPosition = place;
                    }
                }

                Label {
                    id: code1

                    x: number.sides
                    height: 38
                    visible: !number.international
                    verticalAlignment: Text.AlignVCenter
                    color: Theme.secondary
                    text: "+1"
                    Accessible.ignored: true
                }

                Rectangle {
                    x: code1.x + code1.width + 9
                    y: 11
                    width: 1
                    height: 16
                    visible: code1.visible
                    color: Theme.fieldEdge
                }
            }

            Item {
                width: parent.width
                height: edit.height
                visible: sheet.verifying

                Label {
                    anchors.verticalCenter: parent.verticalCenter
                    text: sheet.security.sentTo
                }

                Button {
                    id: edit

                    anchors.right: parent.right
                    implicitHeight: 26
                    text: qsTr("Edit")
                    onClicked: {
                        code.text = "";
                        sheet.security.resetEntry();
                    }
                }
            }

            TextField {
                id: code

                width: parent.width
                visible: sheet.verifying
                placeholderText: qsTr("6-digit code")
                inputMethodHints: Qt.ImhDigitsOnly | Qt.ImhHiddenText
                validator: CodeValidator {}
            }

            FailureText {
                readonly property bool lacksCountry: !sheet.verifying && number.text.startsWith("0")

                width: parent.width
                style: Label.Footnote
                text: lacksCountry ? qsTr("Start with “+” and your country code, such as +49.") : sheet.security.failure
            }

            Item {
                width: parent.width
                height: send.height

                Spinner {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: sheet.security.busy
                }

                Button {
                    visible: sheet.verifying && !sheet.security.busy
                    enabled: sheet.security.wait === 0
                    text: sheet.security.wait === 0 ? qsTr("Resend") : qsTr("Resend (%1)").arg(sheet.security.wait)
                    onClicked: {
                        code.text = "";
                        sheet.security.requestCode();
                    }
                }

                Row {
                    anchors.right: parent.right
                    spacing: Theme.space8

                    Button {
                        text: qsTr("Cancel")
                        onClicked: sheet.close()
                    }

                    Button {
                        id: verify

                        kind: Button.Main
                        visible: sheet.verifying
                        enabled: code.acceptableInput
                        text: qsTr("Verify")
                        onClicked: sheet.security.verify(code.text)
                    }

                    Button {
                        id: send

                        kind: Button.Main
                        visible: !sheet.verifying
                        enabled: sheet.security.wait === 0 && sheet.security.canSend
                        text: sheet.security.wait === 0 ? qsTr("Send code") : qsTr("Send code (%1)").arg(sheet.security.wait)
                        onClicked: sheet.security.requestCode()
                    }
                }
            }
        }
    }
}
