import QtQuick
import Vyn

/// The pages for signing in, which are also used to add another account.
FocusScope {
    id: view

    required property AppStateViewModel model

    /// The first page was shown.
    property bool turned: false

    signal dismissed

    implicitWidth: panel.implicitWidth
    implicitHeight: panel.implicitHeight

    WelcomeViewModel {
        id: screens

        model: view.model
        onDismissed: view.dismissed()
    }

    Loader {
        id: panel

        anchors.centerIn: parent
        focus: true
        sourceComponent: [code, options, browser, accounts][screens.panel]
        // If the person has opened another page, move the focus to it.
        onLoaded: {
            if (view.activeFocus || view.turned)
                item.forceActiveFocus();
            view.turned = true;
        }
    }

    Component {
        id: code

        FocusScope {
            focus: true
            implicitWidth: 280
            implicitHeight: Math.max(350, content.height + 104)

            Column {
                id: content

                x: 18
                // Leave space for the Cancel button, if there is one.
                y: (other.y + (screens.cancellable ? 28 : 12) - height) / 2
                width: parent.width - 2 * x
                spacing: Theme.space8

                QRSignInView {
                    width: parent.width
                    model: view.model
                }

                SignInError {
                    width: parent.width
                    maximumLineCount: 6
                    elide: Text.ElideRight
                    model: view.model
                }

                Button {
                    anchors.horizontalCenter: parent.horizontalCenter
                    visible: view.model.restorable
                    enabled: !view.model.busy
                    text: qsTr("Try again")
                    onClicked: view.model.startRestoring()
                }
            }

            LinkButton {
                id: other

                anchors.horizontalCenter: parent.horizontalCenter
                anchors.bottom: parent.bottom
                anchors.bottomMargin: 26
                focus: true
                enabled: !view.model.busy
                text: qsTr("Other options")
                onClicked: screens.showOptions()
                // The button already has the focus, but shows no ring. The first Tab only makes it appear.
                Keys.onTabPressed: event => {
                    event.accepted = !visualFocus;
                    focusReason = Qt.TabFocusReason;
                }
            }

            CancelButton {
                x: Theme.space20
                y: 29
                visible: screens.cancellable
                enabled: !view.model.busy
                onClicked: screens.cancel()
            }
        }
    }

    Component {
        id: options

        SignInOptions {
            focus: true
            model: view.model
            onBack: screens.showCode()
        }
    }

    Component {
        id: browser

        FocusScope {
            focus: true
            implicitWidth: 280
            implicitHeight: 350

            Column {
                anchors.centerIn: parent
                spacing: 18

                Spinner {
                    anchors.horizontalCenter: parent.horizontalCenter
                }

                Label {
                    text: qsTr("Continue in your browser")
                }

                CancelButton {
                    anchors.horizontalCenter: parent.horizontalCenter
                    focus: true
                    onClicked: view.model.cancelBrowser()
                }
            }
        }
    }

    Component {
        id: accounts

        FocusScope {
            focus: true
            implicitWidth: 320
            implicitHeight: Math.max(350, column.y + column.height + Theme.space20)

            Column {
                id: column

                x: Theme.space20
                y: 44
                width: parent.width - 2 * x
                spacing: Theme.space16

                Label {
                    x: Theme.space10
                    style: Label.Title2
                    text: qsTr("Choose an account")
                    Accessible.role: Accessible.Heading
                }

                AccountList {
                    width: parent.width
                    focus: true
                    model: view.model
                    onChosen: id => view.model.startSwitch(id)
                    onAdding: screens.addAccount()
                }

                SignInError {
                    width: parent.width
                    maximumLineCount: 6
                    elide: Text.ElideRight
                    model: view.model
                }
            }
        }
    }
}
