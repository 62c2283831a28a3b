import QtQuick
import Vyn

/// Tells who is signed in, and signs out.
Sheet {
    id: profile

    required property AppStateViewModel model

    implicitWidth: 360

    AccountListViewModel {
        id: own

        model: profile.model
    }

    Confirmation {
        id: question

        title: qsTr("Sign out of %1?").arg(own.ownLabel)
        text: qsTr("Signing out removes this account’s saved messages, reminders and recent chat cache from this computer.")
        action: qsTr("Sign out")
        destructive: true
        onAccepted: {
            profile.close();
            profile.model.startSignOut();
        }
    }

    contentItem: Column {
        spacing: Theme.space4

        ChatAvatar {
            anchors.horizontalCenter: parent.horizontalCenter
            size: 88
            name: own.ownLabel
            url: own.ownPhoto
        }

        Item {
            width: 1
            height: Theme.space8
        }

        Label {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            elide: Text.ElideRight
            style: Label.Title3
            text: own.ownLabel
        }

        Label {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            elide: Text.ElideMiddle
            color: Theme.secondary
            visible: text !== ""
            text: own.ownDetail
        }

        Item {
            width: 1
            height: Theme.space16
        }
    }

    buttons: [
        Button {
            enabled: !profile.model.busy
            text: qsTr("Sign out")
            onClicked: question.open()
        },
        Button {
            kind: Button.Accent
            focus: true
            text: qsTr("Done")
            onClicked: profile.accept()
        }
    ]
}
