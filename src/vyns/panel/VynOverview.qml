import QtQuick
import Vyn

/// An agent's photo, name and texts, and links to all of its pages.
///
/// To add a page, add a row here with the type name of its view. The view fills the panel and gets two
/// properties: `store`, the `ChatStore`, and `info`, the panel's `VynInfoModel`, whose `vyn` is the agent. It
/// emits `back()` when the person leaves it. `VynPage` is a base for such views.
PageColumn {
    id: overview

    required property managedVyn vyn

    signal opened(string view)

    inset: 18
    topPadding: 0
    bottomPadding: Theme.space20
    spacing: Theme.space14

    component Way: DetailAction {
        /// The type name of the page's view.
        required property string view

        next: true
        onClicked: overview.opened(view)
    }

    Clickable {
        id: face

        anchors.horizontalCenter: parent.horizontalCenter
        width: 76
        height: 76
        text: qsTr("Profile")
        onClicked: overview.opened("VynProfilePage")

        contentItem: ChatAvatar {
            size: 76
            name: overview.vyn.name
            url: overview.vyn.photo
        }

        FocusRing {
            around: face.height / 2
            visible: face.visualFocus
        }
    }

    Column {
        width: parent.width
        spacing: Theme.space4

        Label {
            width: parent.width
            style: Label.Title2
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            maximumLineCount: 2
            elide: Text.ElideRight
            text: overview.vyn.name
            Accessible.role: Accessible.Heading
        }

        SelectableText {
            width: parent.width
            visible: text !== ""
            horizontalAlignment: TextEdit.AlignHCenter
            ink: Theme.secondary
            text: overview.vyn.handle
        }

        SelectableText {
            width: parent.width
            visible: text !== ""
            maximumLineCount: 3
            horizontalAlignment: TextEdit.AlignHCenter
            ink: Theme.secondary
            text: overview.vyn.bio
        }
    }

    DetailCard {
        shadow: false

        Way {
            view: "VynProfilePage"
            text: qsTr("Profile")
            icon.name: VynIcon.profile
            icon.color: VynCategoryColor.neutral
        }

        Way {
            view: "VynMailPage"
            text: qsTr("Mail")
            icon.name: VynIcon.mail
            icon.color: VynCategoryColor.blue
        }

        Way {
            view: "VynPhonePage"
            text: qsTr("Phone number")
            icon.name: VynIcon.phone
            icon.color: VynCategoryColor.green
        }

        Way {
            view: "VynConnectorsPage"
            text: qsTr("Connectors")
            icon.name: VynIcon.connectors
            icon.color: VynCategoryColor.rose
        }

        Way {
            visible: overview.vyn.working
            view: "VynComputerPage"
            text: qsTr("Computer")
            icon.name: VynIcon.computer
            icon.color: VynCategoryColor.purple
        }

        Way {
            visible: overview.vyn.working
            view: "VynTasksPage"
            text: qsTr("Scheduled Tasks")
            icon.name: VynIcon.reminders
            icon.color: VynCategoryColor.blue
        }

        Way {
            view: "VynContactsPage"
            text: qsTr("Contacts")
            icon.name: VynIcon.people
            icon.color: VynCategoryColor.blue
        }
    }

    DetailCard {
        shadow: false

        Way {
            view: "VynPrivacyPage"
            text: qsTr("Privacy and Permissions")
            icon.name: VynIcon.privacyAndPermissions
            icon.color: VynCategoryColor.neutral
        }
    }
}
