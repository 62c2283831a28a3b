import QtQuick
import Vyn

/// The top of the chat info: the picture, the name and the announcement.
Column {
    id: identity

    required property ChatStore store
    required property ChatInfoModel model
    required property ChatInfoSheets sheets

    spacing: 7

    Item {
        width: parent.width
        height: who.height

        ProfileIdentity {
            id: who

            width: parent.width
            name: identity.model.name
            url: identity.model.url
            username: identity.model.username
            showsVynBadge: identity.model.showsVynBadge
            presence: identity.store.presence
            presenceID: identity.model.presenceID
            onlineDotScale: 0.5
            groupAvatar: identity.model.group ? tiles : null
        }

        ProfileButton {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 82
            height: 82
            store: identity.store
            subject: identity.model.subject
            offersMessage: !identity.model.group
            onMessaged: identity.model.done()
        }
    }

    Component {
        id: tiles

        ConversationAvatar {
            store: identity.store
            chat: identity.model.chat
            size: 82
            surface: Theme.panel
        }
    }

    Label {
        width: parent.width
        visible: text !== ""
        horizontalAlignment: Text.AlignHCenter
        color: Theme.secondary
        text: identity.model.memberCount
    }

    SelectableText {
        width: parent.width
        visible: text !== ""
        maximumLineCount: 3
        horizontalAlignment: TextEdit.AlignHCenter
        text: identity.model.about
    }

    Item {
        id: announcement

        readonly property real widest: width - 17 - Theme.space8
        /// Only the first lines are shown until the text is clicked.
        property bool folded: true

        width: parent.width
        height: words.height
        visible: identity.model.announcement !== ""

        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: Theme.space8

            Icon {
                y: 2
                size: 17
                name: "megaphone"
                color: Theme.secondary
                Accessible.role: Accessible.Graphic
                Accessible.name: qsTr("Announcement")
            }

            Loader {
                id: words

                sourceComponent: announcement.folded && beginning.truncated ? button : whole
            }
        }

        Label {
            id: beginning

            width: Math.min(implicitWidth, announcement.widest)
            visible: false
            wrapMode: Text.Wrap
            maximumLineCount: 3
            elide: Text.ElideRight
            text: identity.model.announcement
        }

        Component {
            id: button

            Clickable {
                implicitWidth: beginning.width
                implicitHeight: beginning.height
                text: identity.model.announcement
                Tooltip.text: qsTr("Show all")
                onClicked: announcement.folded = false

                contentItem: Label {
                    wrapMode: Text.Wrap
                    maximumLineCount: beginning.maximumLineCount
                    elide: Text.ElideRight
                    text: identity.model.announcement
                    Accessible.ignored: true
                }

                FocusRing {
                    visible: parent.visualFocus
                }
            }
        }

        Component {
            id: whole

            MessageText {
                widest: announcement.widest
                text: identity.model.wholeAnnouncement
                onLinkOpened: link => profiles.open(link, this)
            }
        }
    }

    ProfileLinks {
        id: profiles

        store: identity.store
        conversation: identity.model.conversation
    }

    Row {
        id: buttons

        readonly property bool adds: identity.model.canAdd
        readonly property bool shares: identity.model.group ? identity.model.joined : identity.model.profileLink !== ""
        /// Makes the two buttons together as wide as the cards below.
        readonly property real spare: adds && shares ? (identity.width - spacing - add.implicitWidth - share.implicitWidth) / 2 : 0

        anchors.horizontalCenter: parent.horizontalCenter
        topPadding: Theme.space12
        visible: adds || shares
        spacing: Theme.space8

        Button {
            id: add

            width: Math.floor(implicitWidth + buttons.spare)
            visible: buttons.adds
            icon.name: "person.badge.plus"
            text: identity.model.group ? qsTr("Add members") : qsTr("Create group")
            onClicked: identity.sheets.addPeople()
        }

        Button {
            id: share

            width: Math.ceil(implicitWidth + buttons.spare)
            visible: buttons.shares
            icon.name: identity.model.group ? "qrcode" : "square.and.arrow.up"
            text: identity.model.group ? qsTr("Group QR Code") : qsTr("Share profile")
            onClicked: identity.model.group ? identity.sheets.shareGroup() : ways.openUnder(share)
        }
    }

    ShareLinkMenu {
        id: ways

        link: identity.model.profileLink
        subject: identity.model.name
    }
}
