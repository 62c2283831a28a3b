import QtQuick
import QtQuick.Templates as T
import Vyn

/// A sheet for selecting people for a new or an existing chat.
Sheet {
    id: sheet

    required property ChatStore store
    /// Null for a new chat.
    property Conversation existing: null
    readonly property ChatPeopleModel model: ChatPeopleModel {
        store: sheet.store
        existing: sheet.existing
        onFinished: {
            sheet.close();
            sheet.finished();
        }
    }

    /// Emitted after the chat has been created or the people have been added.
    signal finished

    implicitWidth: 420
    implicitHeight: 500
    padding: 18
    topPadding: 18
    closePolicy: model.confirming.running ? T.Popup.NoAutoClose : T.Popup.CloseOnEscape
    mainButton: action

    contentItem: FocusScope {
        focus: true
        enabled: !sheet.model.confirming.running

        Label {
            anchors.verticalCenter: cancel.verticalCenter
            style: Label.Title2
            text: sheet.existing ? qsTr("Add members") : qsTr("New chat")
            Accessible.role: Accessible.Heading
        }

        Button {
            id: cancel

            anchors.right: parent.right
            text: qsTr("Cancel")
            onClicked: sheet.close()
        }

        PeoplePicker {
            id: picker

            anchors.top: cancel.bottom
            anchors.topMargin: Theme.space12
            anchors.bottom: below.top
            anchors.bottomMargin: Theme.space12
            width: parent.width
            focus: true
            people: sheet.model.people
            search: sheet.model.search
            scope: qsTr("Search contacts")
            loading: sheet.model.loading
            emptyText: sheet.model.more || sheet.model.contactsError !== "" ? "" : qsTr("No contacts found")
            onSearched: text => sheet.model.search = text
            onToggled: key => sheet.model.toggle(key)
            onEntered: sheet.model.chooseFirst()

            Label {
                width: parent.width
                visible: sheet.model.separate
                style: Label.Callout
                wrapMode: Text.Wrap
                text: qsTr("This creates a separate group. Your direct chat stays private.")
            }

            PeopleChips {
                people: sheet.model.chosen
                onRemoved: key => sheet.model.remove(key)
            }

            TextField {
                width: parent.width
                visible: sheet.model.makesGroup
                placeholderText: qsTr("Group name (optional)")
                value: sheet.model.name
                onEdited: value => sheet.model.name = value
            }

            FailureRow {
                message: sheet.model.loadingVyns.failed ? qsTr("Couldn’t load your Vyns.") : ""
                onRetried: sheet.model.loadVyns()
            }

            delegate: PersonRow {
                id: row

                required property profileSubject subject

                ProfileButton {
                    anchors.left: parent.left
                    anchors.leftMargin: row.padding
                    anchors.verticalCenter: parent.verticalCenter
                    width: row.pictureSize
                    height: row.pictureSize
                    focusPolicy: Qt.NoFocus
                    store: sheet.store
                    subject: row.subject
                    offersMessage: false
                }
            }

            footer: Item {
                width: ListView.view?.width ?? 0
                height: sheet.model.more ? 44 : 0

                Button {
                    anchors.centerIn: parent
                    visible: sheet.model.more
                    enabled: !sheet.model.loadingContacts
                    text: qsTr("Load more")
                    onClicked: sheet.model.loadMore()
                }
            }
        }

        Column {
            id: below

            anchors.bottom: parent.bottom
            width: parent.width
            spacing: Theme.space12

            GroupRetry {
                width: parent.width
                visible: pending && !sheet.model.confirming.running && (!sheet.existing || sheet.model.separate)
                store: sheet.store
                onRetried: sheet.model.retry()
                onFailed: problem => sheet.model.confirming.error = problem
            }

            FailureText {
                width: parent.width
                style: Label.Callout
                maximumLineCount: 3
                elide: Text.ElideRight
                text: sheet.model.confirming.error !== "" ? sheet.model.confirming.error : sheet.model.contactsError
            }

            Item {
                width: parent.width
                height: action.height

                Button {
                    visible: !sheet.existing
                    icon.name: "qrcode"
                    text: qsTr("Invite Friends…")
                    onClicked: friends.createObject(sheet.contentItem).open()
                }

                Button {
                    id: action

                    anchors.right: parent.right
                    kind: Button.Accent
                    enabled: sheet.model.ready
                    busy: sheet.model.confirming.running
                    text: sheet.existing ? qsTr("Done") : qsTr("Create")
                    onClicked: sheet.model.confirm()
                }
            }
        }
    }

    readonly property Component friends: Component {
        InviteWindow {
            store: sheet.store
            onClosed: destroy()
        }
    }
}
