import QtQuick
import Vyn

/// Shows a QR code for signing in with a phone.
Column {
    id: view

    required property AppStateViewModel model

    QRSignInViewModel {
        id: signIn

        model: view.Window.visibility === Window.Hidden ? null : view.model
    }

    Loader {
        anchors.horizontalCenter: parent.horizontalCenter
        sourceComponent: view.model.busy || signIn.phase === QRSignInViewModel.Loading ? progress
            : signIn.phase === QRSignInViewModel.Ready ? code : failure
    }

    Component {
        id: progress

        Spinner {
            Accessible.name: view.model.busy ? qsTr("Signing in") : qsTr("Loading QR code")
        }
    }

    Component {
        id: code

        Column {
            spacing: Theme.space16

            QRCodePicture {
                text: signIn.text

                Rectangle {
                    anchors.fill: parent
                    radius: Theme.menuRadius
                    color: "transparent"
                    border.width: Theme.dark ? 0 : 1
                    border.color: Theme.separator
                }
            }

            Label {
                anchors.horizontalCenter: parent.horizontalCenter
                style: Label.Title3
                text: qsTr("Scan to log in")
            }
        }
    }

    Component {
        id: failure

        Column {
            spacing: Theme.space16

            Icon {
                anchors.horizontalCenter: parent.horizontalCenter
                size: 40
                name: "qrcode"
                color: Theme.secondary
            }

            OutcomeText {
                anchors.horizontalCenter: parent.horizontalCenter
                width: Math.min(implicitWidth, view.width)
                horizontalAlignment: Text.AlignHCenter
                text: signIn.failure
            }

            Button {
                anchors.horizontalCenter: parent.horizontalCenter
                text: qsTr("Get new code")
                // This button disappears, so move the focus to the next control.
                onClicked: {
                    nextItemInFocusChain().forceActiveFocus();
                    signIn.start();
                }
                Component.onCompleted: forceActiveFocus()
            }
        }
    }
}
