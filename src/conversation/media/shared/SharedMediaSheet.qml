import QtQuick
import QtQuick.Templates as T
import Vyn

/// Everything that was shared in a chat: photos, videos, files and links.
Sheet {
    id: sheet

    required property ChatStore store
    required property Conversation conversation
    required property ChatTheme theme
    /// The state of the view that shows the chat.
    required property TranscriptState timeline

    function show(message: string) {
        timeline.jumpTarget = message;
        close();
    }

    implicitWidth: 560
    implicitHeight: 510
    padding: Theme.space20
    topPadding: Theme.space20
    mainButton: null
    spokenTitle.name: qsTr("Shared media, files and links")

    SharedMediaModel {
        id: shared

        conversation: sheet.conversation
    }

    PhotoSources {
        id: sources

        conversation: sheet.conversation
        timeline: sheet.timeline
        view: list
        onCloseRequested: sheet.close()
    }

    AttachmentEntries {
        id: attachment

        conversation: sheet.conversation
    }

    Component {
        id: fileMenu

        EntriesMenu {
            source: attachment
        }
    }

    ProfileLinks {
        id: profiles

        store: sheet.store
        conversation: sheet.conversation
    }

    component ShowInChat: LinkButton {
        required property string message

        text: qsTr("Show in chat")
        onClicked: sheet.show(message)
    }

    /// The end of the list, with the state of the search.
    component End: Item {
        width: ListView.view?.width ?? GridView.view?.width ?? 0
        height: Math.max(30, failure.visible ? failure.height : 0)

        Spinner {
            anchors.centerIn: parent
            visible: shared.busy
        }

        Label {
            anchors.centerIn: parent
            visible: shared.denied
            color: Theme.secondary
            text: qsTr("This is no longer available to your account.")
        }

        FailureRow {
            id: failure

            message: shared.failure
            onRetried: shared.retry()
        }

        LinkButton {
            anchors.centerIn: parent
            visible: shared.paused
            text: qsTr("Search earlier")
            onClicked: shared.resume()
        }
    }

    contentItem: FocusScope {
        focus: true

        SegmentedControl {
            id: categories

            anchors.left: parent.left
            anchors.right: done.left
            anchors.rightMargin: Theme.space12
            focus: true
            titles: [qsTr("Photos"), qsTr("Videos"), qsTr("Files"), qsTr("Links")]
            currentIndex: shared.category
            Accessible.name: qsTr("Show")
            onActivated: index => {
                shared.category = index;
                (list.item as ListView)?.positionViewAtBeginning();
            }
        }

        Button {
            id: done

            anchors.right: parent.right
            text: qsTr("Done")
            onClicked: sheet.close()
        }

        Loader {
            id: list

            readonly property Flickable view: item as Flickable

            anchors.fill: parent
            anchors.topMargin: categories.height + Theme.space14
            // The gap after the last picture of a row extends beyond the page.
            anchors.rightMargin: shared.category === 0 ? -Theme.space10 : 0
            sourceComponent: shared.category === 0 ? grid : rows

            Binding {
                target: shared
                property: "atEnd"
                value: list.view !== null && list.view.contentY - list.view.originY + list.view.height > list.view.contentHeight - 30
            }

            Connections {
                target: list.view

                function onMovementStarted() {
                    shared.resume();
                }
            }
        }

        EmptyState {
            anchors.centerIn: list
            visible: shared.empty
            icon: "tray"
            title: [qsTr("No photos"), qsTr("No videos"), qsTr("No files"), qsTr("No links")][shared.category]
        }
    }

    Component {
        id: grid

        GridView {
            id: photos

            clip: true
            activeFocusOnTab: true
            currentIndex: -1
            Keys.forwardTo: ScrollKeys {
                page: photos
            }
            Accessible.role: Accessible.List
            Accessible.name: categories.titles[shared.category]
            boundsBehavior: Flickable.StopAtBounds
            cellWidth: Math.floor(width / 3)
            cellHeight: 132 + Theme.space6 + 18 + Theme.space12
            model: shared.photos
            footer: End {}
            T.ScrollBar.vertical: ScrollBar {}

            delegate: Item {
                id: cell

                required property string message
                required property chatMediaItem media
                required property size size

                width: photos.cellWidth
                height: photos.cellHeight

                SharedPhotoTile {
                    id: tile

                    width: parent.width - Theme.space10
                    height: 132
                    conversation: sheet.conversation
                    media: cell.media
                    pictureSize: cell.size
                    onClicked: sources.open(cell.media)
                }

                ShowInChat {
                    anchors.horizontalCenter: tile.horizontalCenter
                    anchors.top: tile.bottom
                    anchors.topMargin: Theme.space6
                    message: cell.message
                }
            }
        }
    }

    Component {
        id: rows

        ListView {
            id: entries

            clip: true
            activeFocusOnTab: true
            currentIndex: -1
            Keys.forwardTo: ScrollKeys {
                page: entries
            }
            Accessible.role: Accessible.List
            Accessible.name: categories.titles[shared.category]
            boundsBehavior: Flickable.StopAtBounds
            model: shared.entries
            footer: End {}
            T.ScrollBar.vertical: ScrollBar {}

            delegate: Item {
                id: entry

                required property string message
                required property string author
                required property var elements
                required property var links

                width: entries.width
                height: content.y + content.height + Theme.space12
                Keys.onMenuPressed: {
                    const focused = Window.activeFocusItem;
                    if (attachment.find(content, focused.mapToItem(content, focused.width / 2, focused.height / 2)))
                        fileMenu.createObject(entry).openUnder(focused);
                }

                Label {
                    id: writer

                    y: Theme.space12
                    width: jump.x - Theme.space10
                    style: Label.Headline
                    elide: Text.ElideRight
                    text: entry.author
                }

                ShowInChat {
                    id: jump

                    anchors.right: parent.right
                    anchors.rightMargin: Theme.space12
                    y: writer.y
                    message: entry.message
                }

                Column {
                    id: content

                    anchors.top: writer.bottom
                    anchors.topMargin: Theme.space8
                    width: parent.width
                    spacing: Theme.space8

                    MessageContent {
                        width: widest
                        height: implicitHeight
                        visible: entry.elements.length > 0
                        theme: sheet.theme
                        conversation: sheet.conversation
                        own: false
                        widest: jump.x - Theme.space10
                        entries: entry.elements
                        onMediaWanted: media => sources.open(media)
                        onWanted: (page, values) => page === "LinkPage" && profiles.open(values.link, this)
                    }

                    Repeater {
                        model: entry.links

                        SharedLink {
                            required property string modelData

                            width: Math.min(implicitWidth, jump.x - Theme.space10)
                            address: modelData
                            onClicked: profiles.open(address, this)
                        }
                    }
                }

                MouseArea {
                    anchors.fill: content
                    acceptedButtons: Qt.RightButton
                    onClicked: event => {
                        if (attachment.find(content, Qt.point(event.x, event.y)))
                            fileMenu.createObject(entry).popup();
                    }
                }

                Separator {
                    anchors.bottom: parent.bottom
                    width: parent.width
                }
            }
        }
    }
}
