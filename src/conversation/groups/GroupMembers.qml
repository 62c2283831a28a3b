import QtQuick
import Vyn

/// The members of a group, as a page of the chat info. Admins can manage them here. Only the visible rows are
/// created, because a group can have hundreds of members.
RowList {
    id: list

    required property ChatStore store
    required property Conversation conversation

    /// Emitted to ask the user to confirm a change.
    signal changeWanted(groupMemberChange change)
    /// Emitted when the chat with a member has been opened.
    signal messaged

    anchors.fill: parent
    spacing: 0
    rows.leftMargin: Theme.cardInset
    rows.topMargin: Theme.space6
    rows.bottomMargin: Theme.space24
    model: members.rows
    Accessible.name: qsTr("Members")

    GroupMembersModel {
        id: members

        conversation: list.conversation
    }

    Surface {
        parent: list.rows.contentItem
        z: -1
        width: list.width - 2 * Theme.cardInset
        height: list.rows.contentHeight
        visible: list.count > 0
    }

    delegate: ListRow {
        id: row

        required property string userId
        required property string name
        required property string url
        required property bool showsVynBadge
        required property string role
        required property profileSubject subject
        required property var changes

        x: Theme.cardInset
        width: list.width - 4 * Theme.cardInset
        height: 55
        text: name
        Accessible.name: name
        Accessible.description: role
        onClicked: profile.clicked()

        Separator {
            width: parent.width
            visible: row.index > 0
        }

        ProfileAvatar {
            id: picture

            anchors.verticalCenter: parent.verticalCenter
            size: 34
            name: row.name
            url: row.url
            showsVynBadge: row.showsVynBadge
            surface: Theme.card
        }

        Label {
            anchors.left: picture.right
            anchors.leftMargin: Theme.space10
            anchors.right: duty.left
            anchors.rightMargin: Theme.space8
            anchors.verticalCenter: parent.verticalCenter
            elide: Text.ElideRight
            text: row.name
            Accessible.ignored: true
        }

        Label {
            id: duty

            anchors.right: chevron.left
            anchors.rightMargin: Theme.space8
            anchors.verticalCenter: parent.verticalCenter
            style: Label.Callout
            color: Theme.secondary
            text: row.role
            Accessible.ignored: true
        }

        Icon {
            id: chevron

            anchors.right: parent.right
            // Aligns the arrows of all rows, also of those without a menu.
            anchors.rightMargin: members.managed ? 24 : -2
            anchors.verticalCenter: parent.verticalCenter
            size: 14
            name: "chevron.right"
            color: Theme.secondary
        }

        FocusRing {
            anchors.leftMargin: -Theme.space8
            anchors.rightMargin: members.managed ? 26 : -Theme.space8
            around: Theme.listRowRadius
            visible: row.reached
        }

        ProfileButton {
            id: profile

            x: -Theme.space8
            width: parent.width + Theme.space8 - (members.managed ? 26 : -Theme.space8)
            height: parent.height
            store: list.store
            subject: row.subject
            focusPolicy: Qt.NoFocus
            // Screen readers already read the name of the row.
            Accessible.ignored: true
            onMessaged: list.messaged()
        }

        RoundButton {
            id: manage

            anchors.right: parent.right
            anchors.rightMargin: -5
            anchors.verticalCenter: parent.verticalCenter
            size: 28
            glass: false
            visible: row.changes.length > 0
            text: qsTr("Manage %1").arg(row.name)
            icon.name: "ellipsis.circle"
            icon.color: Theme.secondary
            isOpen: menu.active
            focusPolicy: activeFocus || row.present ? Qt.TabFocus : Qt.NoFocus
            onClicked: {
                menu.active = true;
                menu.item.openUnder(manage);
            }

            Loader {
                id: menu

                active: false

                sourceComponent: Menu {
                    id: choices

                    endsWithControl: true
                    onClosed: menu.active = false

                    Repeater {
                        model: row.changes

                        MenuItem {
                            required property groupMemberChange modelData

                            text: modelData.title
                            destructive: modelData.destructive
                            onTriggered: list.changeWanted(modelData)
                        }
                    }
                }
            }
        }
    }
}
