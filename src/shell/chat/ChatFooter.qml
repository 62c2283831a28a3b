import QtQuick
import Vyn

/// The bar at the bottom of a chat: the composer, the reason why the user can't write, or the actions for the
/// selected messages.
FocusScope {
    id: footer

    required property Conversation conversation
    required property ConversationViewModel model
    required property ChatTheme theme
    readonly property bool writable: composer.visible
    /// The chat info is open beside the chat.
    property bool showsInfo: false

    /// Emitted for keys pressed in the composer that scroll the messages.
    signal paged(int key)
    signal askWanted(var messages)
    signal forwardWanted(var messages)
    /// Emitted when the actions for the selected messages appear.
    signal selectionBegun

    function write(text: string) {
        composer.write(text);
    }

    function focusMessage() {
        composer.focusMessage();
    }

    function attach(files: list<url>) {
        composer.attach(files);
    }

    height: (selected.wanted ? selected.height : composer.visible ? composer.y + composer.height : restriction.y + restriction.height) + Theme.space16

    LazyView {
        id: setup

        x: composer.x
        width: composer.width
        // Leaves the focus with the composer.
        focus: false
        view: "VynSetupPlate"
        values: ({ computer: footer.model.computer })
        wanted: footer.model.computer !== null && composer.visible && !footer.showsInfo
    }

    OpeningSuggestions {
        id: openings

        x: composer.x
        y: setup.height > 0 ? setup.height + Theme.space6 : 0
        width: composer.width
        offered: composer.visible
        conversation: footer.conversation
        onSent: footer.model.timeline.latest()
    }

    MessageComposer {
        id: composer

        anchors.horizontalCenter: parent.horizontalCenter
        y: openings.height > 0 ? openings.y + openings.height + Theme.space12 : openings.y
        width: Math.min(parent.width, 1100 + 2 * Theme.space16) - 2 * Theme.space16
        height: implicitHeight
        focus: true
        visible: footer.model.restriction === "" && !selected.wanted
        conversation: footer.conversation
        onSubmitted: footer.model.submit()
        onStickerSent: footer.model.timeline.latest()
        onPaged: key => footer.paged(key)
        onLibraryWanted: library.createObject(composer).begin()
        offers: AskReplyBar {
            width: parent.width
            conversation: footer.conversation
        }
    }

    Component {
        id: library

        LazySheet {
            view: "LibraryPicker"
            values: ({ conversation: footer.conversation })
            handlers: ({ attached: () => composer.focusMessage() })
        }
    }

    // If the user can't write any more, the text that they have already written can still be copied.
    TextArea {
        id: draft

        anchors.horizontalCenter: parent.horizontalCenter
        width: composer.width
        visible: restriction.visible && text !== ""
        readOnly: true
        minimumLines: 1
        plate.color: Theme.content
        name: qsTr("Draft")
        text: footer.model.leftDraft
    }

    Row {
        id: restriction

        anchors.horizontalCenter: parent.horizontalCenter
        y: draft.visible ? draft.height : 0
        height: 42
        spacing: Theme.space6
        visible: footer.model.restriction !== "" && !selected.wanted

        Icon {
            anchors.verticalCenter: parent.verticalCenter
            name: "lock"
            color: footer.theme.secondary
        }

        ChatCaption {
            anchors.verticalCenter: parent.verticalCenter
            theme: footer.theme
            style: Label.Body
            text: footer.model.restriction
        }
    }

    LazyView {
        id: selected

        anchors.horizontalCenter: parent.horizontalCenter
        width: composer.width
        view: "SelectedMessages"
        values: ({ conversation: footer.conversation, selection: footer.model.selection })
        handlers: ({
            askWanted: messages => footer.askWanted(messages),
            forwardWanted: messages => footer.forwardWanted(messages)
        })
        wanted: footer.model.selection.active
        onLoaded: footer.selectionBegun()
        onWantedChanged: {
            if (!wanted && footer.model.restriction === "")
                composer.focusMessage();
        }
    }
}
