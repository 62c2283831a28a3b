import QtQuick
import Vyn

/// The groups that the user has in common with a person, as a page of the chat info.
PageColumn {
    id: page

    required property ChatStore store
    required property string person
    /// The chat has a window of its own, so groups that are opened from here get one, too.
    required property bool ownWindow

    signal opened

    topPadding: Theme.space6
    bottomPadding: Theme.space24

    CommonGroupsModel {
        id: groups

        store: page.store
        person: page.person
    }

    DetailCard {
        visible: groups.rows.count > 0

        Repeater {
            model: FirstRows {
                sourceModel: groups.rows
                missing: page.missing
            }

            Clickable {
                id: row

                required property string chatId
                required property string name
                required property chat chat
                required property profileSubject subject

                width: parent.width
                height: 54
                opacity: down ? Theme.pressedOpacity : 1
                text: name
                onClicked: {
                    page.opened();
                    groups.open(chat, page.ownWindow);
                }

                contentItem: Item {
                    ConversationAvatar {
                        id: picture

                        anchors.verticalCenter: parent.verticalCenter
                        size: 34
                        store: page.store
                        chat: row.chat
                        surface: Theme.card
                    }

                    Label {
                        anchors.left: picture.right
                        anchors.leftMargin: Theme.space12
                        anchors.right: chevron.left
                        anchors.rightMargin: Theme.space8
                        anchors.verticalCenter: parent.verticalCenter
                        elide: Text.ElideRight
                        text: row.name
                        Accessible.ignored: true
                    }

                    Icon {
                        id: chevron

                        anchors.right: parent.right
                        anchors.rightMargin: -2
                        anchors.verticalCenter: parent.verticalCenter
                        size: 14
                        name: "chevron.right"
                        color: Theme.secondary
                    }
                }

                ProfileButton {
                    y: 10
                    width: 34
                    height: 34
                    store: page.store
                    subject: row.subject
                    offersMessage: false
                }

                FocusRing {
                    anchors.margins: 1
                    anchors.leftMargin: -Theme.space8
                    anchors.rightMargin: -Theme.space8
                    around: Theme.listRowRadius - 3
                    visible: row.visualFocus
                }
            }
        }
    }
}
