import QtQuick
import Vyn

/// The menus and pages of messages, by the names that `MessageMenu` has for them.
Item {
    id: kinds

    required property MessagePages pages
    required property MessageMenu about
    required property LinkedProfileModel profileLink
    readonly property var views: ({
            messageMenu: messageMenu,
            senderMenu: senderMenu,
            reactions: reactionsPage,
            emoji: emojiPage,
            profile: profilePage,
            linked: linkedPage,
            readers: readersPage,
            nudged: nudgedPage,
            recall: recallQuestion,
            remove: removeQuestion,
            feedback: feedbackSheet,
            reminder: reminderSheet
        })

    // What stands beside a message goes when the row takes another one.
    component Page: Popover {
        id: page

        readonly property string messageId: kinds.pages.bubble?.messageId ?? ""

        function begin() {
            openAt(kinds.pages.mainPart());
        }

        padding: Theme.space14
        onMessageIdChanged: close()
        onClosed: destroy()
    }

    component Question: Confirmation {
        function begin() {
            open();
        }

        destructive: true
        onClosed: destroy()
    }

    Component {
        id: messageMenu

        MessageActionMenu {
            message: kinds.about
            onEmojiWanted: kinds.pages.open("emoji")
            onClosed: destroy()
        }
    }

    Component {
        id: senderMenu

        Menu {
            onClosed: destroy()

            MenuItem {
                text: qsTr("View Profile")
                icon.name: "vyn-symbol-person-circle"
                onTriggered: kinds.pages.open("profile")
            }

            MenuItem {
                text: qsTr("Tickle")
                icon.name: "hand.raised"
                enabled: kinds.about.canTickle()
                onTriggered: kinds.about.tickle()
            }
        }
    }

    Component {
        id: reactionsPage

        Page {
            id: reactions

            contentItem: ReactionDetails {
                chips: kinds.about.chips
                onToggled: emoji => {
                    reactions.close();
                    kinds.about.react(emoji);
                }
            }
        }
    }

    Component {
        id: emojiPage

        Page {
            id: picker

            contentItem: EmojiPicker {
                focus: true
                onChosen: emoji => {
                    picker.close();
                    kinds.about.react(emoji);
                }
            }
        }
    }

    Component {
        id: profilePage

        ProfilePopover {
            function begin() {
                const picture = kinds.pages.bubble.sender;
                if (subject.name === "")
                    destroy();
                else if (picture.visible)
                    openBeside(picture);
                else
                    openAt(kinds.pages.mainPart());
            }

            store: kinds.pages.store
            subject: kinds.about.sender
            onClosed: destroy()
        }
    }

    Component {
        id: linkedPage

        LinkedProfile {
            linked: kinds.profileLink
            onFound: place => linkedCard.createObject(kinds.pages).openAt(place)
            onClosed: destroy()
        }
    }

    Component {
        id: linkedCard

        ProfilePopover {
            store: kinds.pages.store
            subject: kinds.profileLink.subject
            onClosed: destroy()
        }
    }

    Component {
        id: readersPage

        Page {
            padding: Theme.space16

            contentItem: GroupMessageInfo {
                id: info

                room: kinds.pages.room
                messageId: kinds.about.messageId
                onProfileWanted: (subject, picture) => reader.createObject(info, { subject: subject }).openBeside(picture)
            }
        }
    }

    Component {
        id: reader

        ProfilePopover {
            store: kinds.pages.store
            onClosed: destroy()
        }
    }

    Component {
        id: nudgedPage

        Popover {
            id: nudged

            function begin() {
                openBeside(kinds.pages.bubble.sender);
            }

            padding: Theme.space10
            modal: false
            focus: false
            onClosed: destroy()

            Timer {
                running: nudged.opened
                interval: 3000
                onTriggered: nudged.close()
            }

            contentItem: Row {
                spacing: Theme.space8

                Label {
                    anchors.verticalCenter: parent.verticalCenter
                    text: qsTr("You tickled %1").arg(kinds.about.tickledName)
                }

                Button {
                    visible: kinds.about.canRecallTickle
                    text: qsTr("Recall")
                    onClicked: {
                        nudged.close();
                        kinds.about.recallTickle();
                    }
                }
            }
        }
    }

    Component {
        id: recallQuestion

        Question {
            title: kinds.about.isTickle ? qsTr("Recall tickle?") : qsTr("Recall this message for everyone?")
            action: qsTr("Recall")
            onAccepted: kinds.about.recall()
        }
    }

    Component {
        id: removeQuestion

        Question {
            title: qsTr("Delete this message for you?")
            action: qsTr("Delete")
            onAccepted: kinds.about.remove()
        }
    }

    Component {
        id: reminderSheet

        LateSheet {
            view: "ReminderPicker"
            values: ({ room: kinds.pages.room, messageId: kinds.about.messageId })
            onAboutToShow: ++kinds.pages.sheets
            onClosed: --kinds.pages.sheets
        }
    }

    Component {
        id: feedbackSheet

        LateSheet {
            view: "ChatFeedbackSheet"
            values: ({ room: kinds.pages.room, messageId: kinds.about.messageId })
            onAboutToShow: ++kinds.pages.sheets
            onClosed: --kinds.pages.sheets
        }
    }
}
