import QtQuick
import Vyn

/// The menu of a message. It goes by the message as it was when the menu opened.
Menu {
    id: actions

    required property MessageMenus pages
    readonly property var entries: pages.menu.open()

    implicitWidth: 240
    onClosed: destroy()
    Component.onCompleted: {
        const views = [entry, line, note, reactions];
        for (let index = 0; index < entries.length; ++index)
            addItem(views[entries[index].kind].createObject(contentItem, { index: index }));
    }

    Component {
        id: entry

        MenuItem {
            required property int index
            readonly property var values: actions.entries[index]

            text: values.title
            icon.name: values.iconName
            enabled: values.available
            destructive: values.destructive
            onTriggered: actions.pages.menu.choose(index)
        }
    }

    Component {
        id: line

        MenuSeparator {
            required property int index
        }
    }

    Component {
        id: note

        Item {
            required property int index

            implicitHeight: 26

            Label {
                x: 35
                anchors.verticalCenter: parent.verticalCenter
                style: Label.Footnote
                color: Theme.secondary
                text: actions.entries[parent.index].title
            }
        }
    }

    Component {
        id: reactions

        QuickReactions {
            required property int index

            emoji: actions.entries[index].emoji
            onChosen: emoji => emoji === "" ? actions.pages.open("Emoji", {}) : Reactions.toggle(actions.pages.room, actions.pages.messageId, emoji)
        }
    }
}
