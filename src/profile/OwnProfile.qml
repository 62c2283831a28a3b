import QtQuick
import QtQuick.Templates as T
import Vyn

/// The profile and the security settings of the signed-in account.
Sheet {
    id: screen

    required property AppStateViewModel model
    readonly property OwnProfileModel profile: OwnProfileModel {
        app: screen.model
    }

    implicitWidth: 400
    implicitHeight: 550
    // Keeps the pages from covering the border.
    padding: 1
    topPadding: 1
    mainButton: null
    // Each page handles Escape itself, to go back by one page.
    closePolicy: T.Popup.NoAutoClose

    PasswordEditor {
        id: password

        profile: screen.profile
    }

    Confirmation {
        id: question

        title: qsTr("Sign out of %1?").arg(screen.profile.label)
        text: qsTr("Signing out removes this account’s saved messages, reminders and recent chat cache from this computer.")
        action: qsTr("Sign out")
        destructive: true
        onAccepted: {
            screen.close();
            screen.profile.signOut();
        }
    }

    contentItem: FocusScope {
        focus: true
        enabled: !screen.profile.busy

        AccountProfile {
            id: pages

            anchors.fill: parent
            focus: true
            store: screen.profile.chats
            editor: screen.profile.editor
            account: screen.profile.id
            label: screen.profile.label
            name: screen.profile.name
            username: screen.profile.username
            photo: screen.profile.photo
            isVyn: screen.profile.isVyn
            onClosed: screen.close()
            onReloadWanted: screen.profile.load()
            onSaveWanted: screen.profile.save()
            onUploadWanted: photo => screen.profile.upload(photo)

            DetailAction {
                visible: !screen.profile.isVyn
                icon.name: "qrcode"
                text: qsTr("My QR Code")
                next: true
                onClicked: pages.page = codePage
            }

            DetailAction {
                icon.name: "lock.shield"
                text: qsTr("Account Security")
                next: true
                onClicked: pages.page = securityPage
            }
        }
    }

    Component {
        id: codePage

        DetailPage {
            title: qsTr("My QR Code")
            onBack: pages.page = null

            ProfileCodeView {
                anchors.fill: parent
                model: screen.model
            }
        }
    }

    Component {
        id: securityPage

        DetailPage {
            title: qsTr("Account Security")
            onBack: pages.page = null

            AccountSecurityView {
                anchors.fill: parent
                model: screen.model
                isVyn: screen.profile.isVyn
                onPasswordWanted: password.open()
                onSignOutWanted: question.open()
            }
        }
    }
}
