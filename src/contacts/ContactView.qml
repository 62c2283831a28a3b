import QtQuick
import QtQuick.Templates as T
import Vyn

/// The page of the person who is selected in the directory.
FocusScope {
    id: view

    required property ContactsStore directory
    required property ChatStore chats

    /// A chat with a contact is being opened.
    property bool openingChat: false
    /// The chat was requested on this page, not on another person's.
    property bool chatWanted: false
    /// This page has opened automatically, after the user has answered another request.
    property bool openedAutomatically: false

    /// Emitted to open the chat with the person.
    signal messageWanted(profileSubject subject)
    /// Emitted after the person's name has changed, which also affects the chats.
    signal renamed

    Component.onCompleted: openedAutomatically = directory.pending

    ContactViewModel {
        id: contact

        directory: view.directory
        onConfirmationRequested: (action, title, text) => {
            question.wanted = action;
            question.action = title;
            question.text = text;
            question.open();
        }
    }

    Flickable {
        anchors.fill: parent
        contentHeight: column.height + 128
        boundsBehavior: Flickable.StopAtBounds
        clip: true

        T.ScrollBar.vertical: ScrollBar {}

        Column {
            id: column

            x: (parent.width - width) / 2
            y: 64
            width: Math.min(360, parent.width - 48)
            spacing: Theme.space16

            Item {
                width: parent.width
                height: identity.height

                ProfileIdentity {
                    id: identity

                    width: parent.width
                    name: contact.name
                    url: contact.url
                    username: contact.username
                    showsVynBadge: contact.showsVynBadge
                    presence: view.chats.presence
                    presenceID: contact.presenceID
                    surface: Theme.content
                }

                ProfileButton {
                    x: (parent.width - width) / 2
                    width: 82
                    height: 82
                    store: view.chats
                    subject: contact.subject
                    offersMessage: contact.isContact
                }
            }

            Label {
                width: parent.width
                visible: contact.creator !== ""
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.Wrap
                color: Theme.secondary
                text: qsTr("Vyn by %1").arg(contact.creator)
            }

            BoundedText {
                width: parent.width
                text: contact.bio
            }

            Rectangle {
                width: parent.width
                height: asked.height + 24
                visible: contact.request !== ""
                radius: Theme.menuRadius
                color: Qt.rgba(Theme.quaternary.r, Theme.quaternary.g, Theme.quaternary.b, Theme.quaternary.a / 2)

                Column {
                    id: asked

                    x: 12
                    y: 12
                    width: parent.width - 24
                    spacing: Theme.space4

                    Label {
                        width: parent.width
                        horizontalAlignment: Text.AlignHCenter
                        wrapMode: Text.Wrap
                        style: Label.Headline
                        text: contact.request
                    }

                    Label {
                        width: parent.width
                        visible: text !== ""
                        horizontalAlignment: Text.AlignHCenter
                        color: Theme.secondary
                        text: contact.requestDate
                    }
                }
            }

            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: Theme.space8
                enabled: !view.directory.pending

                Button {
                    visible: contact.canMessage
                    focus: true
                    kind: Button.Glass
                    icon.name: "bubble.left"
                    text: qsTr("Message")
                    busy: view.openingChat && view.chatWanted
                    onClicked: {
                        view.chatWanted = true;
                        view.messageWanted(contact.subject);
                    }
                    // If the button has the focus without showing it, people who press Space mean to write.
                    Keys.onSpacePressed: event => event.accepted = busy || !visualFocus
                }

                Repeater {
                    model: contact.buttons

                    Button {
                        required property var modelData

                        kind: modelData.main ? Button.Accent : Button.Quiet
                        text: modelData.title
                        onClicked: contact.press(modelData.action)
                    }
                }

                Button {
                    visible: contact.hasAsked
                    text: qsTr("View requests")
                    onClicked: contact.showRequests()
                }

                Button {
                    visible: contact.canRetry
                    text: qsTr("Retry")
                    onClicked: contact.loadPerson()
                }

                Icon {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: contact.isDone
                    name: "checkmark.circle"
                    color: Theme.secondary
                }

                Label {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: text !== ""
                    color: Theme.secondary
                    text: contact.note

                    Announcement {
                        text: contact.isDone ? contact.note : ""
                    }
                }

                Spinner {
                    visible: contact.looking
                }
            }
        }
    }

    // After a request was answered, the next one opens. Ignore clicks that were meant for the previous one.
    ClickGuard {
        change: view.openedAutomatically && view.directory.pending
    }

    RoundButton {
        id: more

        anchors.right: parent.right
        anchors.rightMargin: Theme.space12
        y: Theme.space8
        visible: contact.isContact
        enabled: !view.directory.pending
        text: qsTr("More")
        icon.name: "ellipsis"
        isOpen: menu.active
        onClicked: {
            menu.active = true;
            menu.item.openUnder(more);
        }
    }

    Loader {
        id: menu

        active: false

        sourceComponent: Menu {
            endsWithControl: true
            gap: 6
            onClosed: menu.active = false

            MenuItem {
                text: qsTr("Private details…")
                icon.name: "person.text.rectangle"
                onTriggered: {
                    contact.openNotes();
                    privateDetails.make(view, { editor: contact.notes }).open();
                }
            }

            MenuItem {
                offered: contact.hasPermissions
                text: qsTr("Permissions…")
                icon.name: "lock.shield"
                onTriggered: permissions.make(view).open()
            }

            MenuSeparator {
                offered: contact.hasPermissions
            }

            MenuItem {
                text: qsTr("Remove contact")
                icon.name: "person.badge.minus"
                onTriggered: contact.remove()
            }

            MenuItem {
                text: qsTr("Block")
                icon.name: "hand.raised"
                destructive: true
                onTriggered: contact.block()
            }
        }
    }

    Confirmation {
        id: question

        property int wanted

        title: qsTr("Confirm contact change")
        action: ""
        destructive: true
        onAccepted: contact.perform(wanted)
    }

    PopupFactory {
        id: permissions

        ContactPermissions {
            directory: view.directory
        }
    }

    PopupFactory {
        id: privateDetails

        PrivateContactSheet {
            onRenamed: {
                contact.rename();
                view.renamed();
            }
        }
    }
}
