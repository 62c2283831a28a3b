import QtQuick
import Vyn

/// A menu whose entries come from several features. They don't change while it is open.
Menu {
    id: things

    required property MenuEntries source
    readonly property var entries: source.open()
    /// The row with emoji, for entries of the kind "reactions". Its `index` is that of the entry.
    property Component reactions: null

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
            readonly property var values: things.entries[index]

            text: values.title
            icon.name: values.iconName
            enabled: values.available
            destructive: values.destructive
            onTriggered: things.source.choose(index)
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
                text: things.entries[parent.index].title
            }
        }
    }
}
