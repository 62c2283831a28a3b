import QtQuick
import Vyn

/// A complete saved message, with a line below it.
Column {
    id: view

    required property var save
    required property string sender
    required property string chat
    required property string time
    required property var words
    required property var elements
    required property var files
    required property ChatTheme theme
    /// Something is being saved.
    property bool busy: false

    signal opened(string path)
    signal linkOpened(url link)
    /// Emitted to download a missing file again.
    signal fetched(int file)

    spacing: Theme.space10

    Label {
        width: parent.width
        style: Label.Title3
        elide: Text.ElideRight
        text: view.sender
        Accessible.role: Accessible.Heading
    }

    Row {
        width: parent.width
        spacing: Theme.space8

        Label {
            width: Math.min(implicitWidth, parent.width - (date.visible ? date.width + parent.spacing : 0))
            style: Label.Callout
            color: Theme.secondary
            elide: Text.ElideRight
            text: view.chat
        }

        Label {
            id: date

            visible: text !== ""
            style: Label.Callout
            color: Theme.secondary
            text: view.time
        }
    }

    MessageMarkdown {
        visible: view.words.length > 0
        widest: view.width
        entries: view.words
        onLinkOpened: link => view.linkOpened(link)
    }

    MessageContent {
        width: widest
        height: implicitHeight
        visible: view.elements.length > 0
        theme: view.theme
        conversation: null
        own: false
        widest: view.width
        entries: view.elements
        // Outside of a chat, only links can be opened.
        onWanted: (page, values) => page === "LinkPage" && view.linkOpened(values.link)
    }

    Repeater {
        model: view.files

        SavedFileRow {
            required property int index

            width: parent.width
            busy: view.busy
            onOpened: view.opened(modelData.path)
            onFetched: view.fetched(index)
        }
    }

    Item {
        width: parent.width
        height: Theme.space8 + 1

        Separator {
            anchors.bottom: parent.bottom
            width: parent.width
        }
    }
}
