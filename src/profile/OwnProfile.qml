import QtQuick
import QtQuick.Templates as T
import Vyn

/// All that the person can see and change of their own account.
Sheet {
    id: screen

    required property AppStateViewModel model
    readonly property OwnProfileModel profile: OwnProfileModel {
        app: screen.model
    }

    implicitWidth: 400
    implicitHeight: 550
    // The pages stay clear of its edge.
    padding: 1
    topPadding: 1
    mainButton: null
    // Escape goes back one step: each page has its own button for it.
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
