import QtQuick
import Vyn

/// The chat info: a pane beside the messages that describes the chat and contains all actions for it.
FocusScope {
    id: info

    required property ChatStore store
    required property Conversation conversation
    property bool ownWindow: false
    property alias page: model.page

    signal closed
    signal jumped(string message)
    /// Emitted to open the photos, videos, files and links of the chat.
    signal sharedWanted
    signal searchWanted

    Accessible.role: Accessible.Section
    Accessible.name: qsTr("Chat info")

    ChatInfoModel {
        id: model

        store: info.store
        conversation: info.conversation
        windowActive: info.Window.active
        onDone: info.closed()
    }

    ChatInfoSheets {
        id: sheets

        conversation: info.conversation
        model: model
    }

    Rectangle {
        anchors.fill: parent
        color: Theme.panel
    }

    DetailPush {
        anchors.fill: parent
        enabled: !model.working
        // In the order of ChatInfoModel.Page
        page: [null, pinsPage, groupsPage, membersPage, requestsPage, backgroundPage, sentPage, approvalsPage][model.page]

        PageColumn {
            anchors.fill: parent
            topMargin: header.height
            topPadding: Theme.space6
            bottomPadding: Theme.space24

            ChatIdentity {
                width: parent.width
                store: info.store
                model: model
                sheets: sheets
            }

            GroupOwnershipBanner {
                width: parent.width
                conversation: info.conversation
            }

            ChatInfoActions {
                width: parent.width
                store: info.store
                model: model
                sheets: sheets
                onSharedWanted: {
                    // Emit `closed` last, because it may delete the pane.
                    info.sharedWanted();
                    info.closed();
                }
                onSearchWanted: {
                    info.searchWanted();
                    info.closed();
                }
            }

            ReloadButton {}
        }

        ChatScrollFade {
            anchors.fill: parent
            above: header.height
            surface: Theme.panel
        }

        DetailHeader {
            id: header

            endControls: RoundButton {
                id: more

                text: qsTr("More actions")
                icon.name: "ellipsis"
                isOpen: menu.active
                onClicked: {
                    menu.active = true;
                    menu.item.openUnder(more);
                }

                Loader {
                    id: menu

                    active: false

                    sourceComponent: Menu {
                        endsWithControl: true
                        gap: 6
                        onClosed: menu.active = false

                        MenuItem {
                            offered: model.vyn !== ""
                            text: qsTr("Approvals")
                            onTriggered: model.page = ChatInfoModel.Approvals
                        }

                        MenuItem {
                            text: qsTr("Copy Chat ID")
                            onTriggered: model.copyChatId()
                        }

                        MenuItem {
                            offered: model.canGiveFeedback
                            text: qsTr("Feedback…")
                            onTriggered: sheets.giveFeedback()
                        }
                    }
                }
            }

            DetailClose {
                onClicked: info.closed()
            }
        }
    }

    component ReloadButton: Button {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: !model.loaded
        busy: model.refreshing
        text: qsTr("Reload details")
        onClicked: model.refresh()
    }

    component Page: DetailPage {
        floating: true
        onBack: model.page = ChatInfoModel.Overview
    }

    Component {
        id: pinsPage

        Page {
            title: qsTr("Pinned messages")

            PinnedMessages {
                conversation: info.conversation
                onJumped: message => {
                    info.closed();
                    info.jumped(message);
                }
            }
        }
    }

    Component {
        id: approvalsPage

        Page {
            title: qsTr("Approvals")

            // Not created until the agent is known.
            Loader {
                anchors.fill: parent
                active: model.vyn !== ""

                sourceComponent: VynApprovals {
                    store: info.store
                    agent: model.vyn
                    onJumped: info.closed()
                }
            }
        }
    }

    Component {
        id: groupsPage

        Page {
            title: qsTr("Groups in common")

            CommonGroups {
                store: info.store
                person: model.person
                ownWindow: info.ownWindow
                onOpened: info.closed()
            }
        }
    }

    Component {
        id: membersPage

        Page {
            title: qsTr("Members")

            GroupMembers {
                store: info.store
                conversation: info.conversation
                onChangeWanted: change => sheets.confirmChange(change)
                onMessaged: info.closed()
            }
        }
    }

    Component {
        id: backgroundPage

        Page {
            title: qsTr("Background")

            ChatBackgroundPicker {
                store: info.store
                conversation: info.conversation
            }
        }
    }

    Component {
        id: sentPage

        Page {
            title: qsTr("Sent invitations")

            InvitationList {
                visible: model.joined
                store: info.store
                conversation: info.conversation
            }
        }
    }

    Component {
        id: requestsPage

        Page {
            title: qsTr("Join requests")

            JoinRequests {
                store: info.store
                conversation: info.conversation
                onMessaged: info.closed()
            }

            // This page can open before the details of the group are loaded.
            ReloadButton {
                y: 80
            }
        }
    }
}
