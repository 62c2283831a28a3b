import QtQuick
import Vyn

/// The public profile of an account.
PageColumn {
    id: view

    required property ChatStore store
    /// The id and the username of the account.
    required property string owner
    required property string ownerName

    inset: 22
    bottomPadding: 22

    PublicProfileModel {
        id: shown

        store: view.store
        owner: view.owner
        ownerName: view.ownerName
    }

    Column {
        width: parent.width
        visible: shown.loaded
        spacing: Theme.space16

        ProfileIdentity {
            width: parent.width
            name: shown.name
            username: shown.username
            url: shown.photo
            showsVynBadge: shown.showsVynBadge
            surface: Theme.popover
        }

        Label {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            style: Label.Callout
            color: Theme.secondary
            text: qsTr("Visible without signing in")
        }

        BoundedText {
            width: parent.width
            text: shown.bio
        }

        Button {
            id: share

            anchors.horizontalCenter: parent.horizontalCenter
            visible: shown.link !== ""
            icon.name: "square.and.arrow.up"
            text: qsTr("Share…")
            onClicked: ways.openUnder(share)

            ShareLinkMenu {
                id: ways

                link: shown.link
                subject: shown.name
            }
        }
    }

    Label {
        width: parent.width
        visible: !shown.loaded && shown.unavailable
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
        color: Theme.secondary
        text: qsTr("This profile isn’t public.")
    }

    FailureRow {
        message: !shown.loaded && !shown.unavailable && shown.failed ? qsTr("Couldn’t load profile.") : ""
        onRetried: shown.load()
    }

    Item {
        width: parent.width
        height: 150
        visible: !shown.loaded && !shown.unavailable && !shown.failed

        Spinner {
            anchors.centerIn: parent
        }
    }
}
