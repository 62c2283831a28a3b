import QtQuick
import Vyn

/// The content of the window with the account's files.
FocusScope {
    id: page

    required property ChatStore store
    /// The open sheet that manages the access to a file or sends a copy, or null.
    property QtObject sheet: null

    function openSheet(kind: Component, file: string) {
        sheet = kind.createObject(page, { file: file });
        sheet.open();
    }

    function openMenu(row: FileRow, control: Item) {
        actions.make(page, { row: row }).openAt(control);
    }

    FileListModel {
        id: library

        store: page.store
        query: search.written
        onAllWanted: {
            search.clear();
            search.showTop();
        }
        onPreviewChanged: preview !== "" && look.createObject(page, { files: [preview] }).open()
    }

    Shortcut {
        sequence: "Ctrl+U"
        enabled: upload.enabled
        onActivated: library.choose()
    }

    Shortcut {
        sequence: "Ctrl+R"
        enabled: refresh.enabled
        onActivated: library.refresh()
    }

    Item {
        id: strip

        width: parent.width
        height: 52

        DragArea {
            anchors.fill: parent
        }

        Label {
            x: 74
            anchors.verticalCenter: parent.verticalCenter
            style: Label.Headline
            text: qsTr("Files")
            Accessible.role: Accessible.Heading
        }

        SearchField {
            id: search

            anchors.right: tools.left
            anchors.rightMargin: Theme.space10
            anchors.verticalCenter: parent.verticalCenter
            width: 220
            compact: true
            rightPadding: 34
            scope: qsTr("Search files")
            results: list.rows
            Keys.onEscapePressed: clear()
            Keys.onDownPressed: list.go(Math.max(0, library.current), Qt.NoModifier)
            // In a text field, Ctrl+U would otherwise delete the text.
            Keys.onPressed: event => {
                event.accepted = event.key === Qt.Key_U && event.modifiers === Qt.ControlModifier;
                if (event.accepted && upload.enabled)
                    library.choose();
            }

            ClearButton {
                field: search
            }
        }

        Surface {
            id: tools

            anchors.right: parent.right
            anchors.rightMargin: Theme.space12
            anchors.verticalCenter: parent.verticalCenter
            width: 78
            height: 36
            material: Surface.Glass

            Row {
                anchors.centerIn: parent
                spacing: Theme.space6

                RoundButton {
                    id: upload

                    size: 30
                    glass: false
                    enabled: !library.operation.running && library.uploading === ""
                    icon.name: "square.and.arrow.up"
                    text: qsTr("Upload")
                    Tooltip.text: qsTr("Upload files")
                    onClicked: library.choose()
                }

                RoundButton {
                    id: refresh

                    size: 30
                    glass: false
                    enabled: !library.loading && !library.operation.running && page.sheet === null
                    icon.name: "arrow.clockwise"
                    text: qsTr("Refresh")
                    onClicked: library.refresh()
                }
            }
        }

        Separator {
            anchors.bottom: parent.bottom
            width: parent.width
        }
    }

    RowList {
        id: list

        anchors.top: strip.bottom
        anchors.bottom: foot.top
        x: Theme.space10
        width: parent.width - 2 * x
        focus: true
        spacing: 0
        rows.topMargin: Theme.space8
        rows.bottomMargin: Theme.space8
        model: library.rows
        selected: library.current
        onMoved: row => library.step(row - library.current)
        onEntered: library.showPreview(library.selected)
        Accessible.name: qsTr("Files")

        delegate: FileRow {
            id: entry

            width: list.width
            chosen: file === library.selected
            focused: index === list.reached
            busy: file === library.busy
            onClicked: {
                list.forceActiveFocus(Qt.MouseFocusReason);
                list.touch(index);
                library.selected = file;
            }
            onOpened: library.showPreview(file)
            onMenuWanted: control => page.openMenu(entry, control)
        }
    }

    EmptyState {
        anchors.centerIn: list
        visible: library.empty && search.written.trim() === ""
        icon: VynIcon.files
        title: qsTr("No files")
    }

    NoResults {
        anchors.centerIn: list
        visible: library.empty && search.written.trim() !== ""
        search: search.written
    }

    /// The footer. It is hidden while it has nothing to show.
    Item {
        id: foot

        readonly property bool searching: search.written.trim() !== "" && library.hasMore && library.error === ""
        readonly property bool waiting: library.loading || searching
        readonly property bool isUsed: library.uploading !== "" || waiting || library.error !== "" || library.hasMore

        anchors.bottom: parent.bottom
        width: parent.width
        height: isUsed ? 44 : 0
        visible: isUsed

        Separator {
            width: parent.width
        }

        Label {
            anchors.left: parent.left
            anchors.leftMargin: Theme.space20
            anchors.right: progress.left
            anchors.rightMargin: Theme.space12
            anchors.verticalCenter: parent.verticalCenter
            visible: library.uploading !== ""
            elide: Text.ElideMiddle
            text: library.uploading
        }

        Loader {
            id: progress

            anchors.right: parent.right
            anchors.rightMargin: Theme.space20
            anchors.verticalCenter: parent.verticalCenter
            active: library.transfer !== null

            sourceComponent: TransferControl {
                transfer: library.transfer
                label: qsTr("upload")
            }
        }

        Spinner {
            anchors.centerIn: parent
            visible: library.uploading === "" && foot.waiting
        }

        FailureRow {
            anchors.verticalCenter: parent.verticalCenter
            visible: library.uploading === "" && !foot.waiting && library.error !== ""
            message: library.error
            action: qsTr("Try Again")
            onRetried: library.retry()
        }

        Button {
            anchors.centerIn: parent
            height: 26
            visible: library.uploading === "" && !foot.waiting && library.error === "" && library.hasMore
            text: qsTr("Load more")
            onClicked: {
                // The button disappears while files are loading, so the list gets the focus.
                if (visualFocus)
                    list.takeOver();
                library.loadMore();
            }
        }
    }

    FileDrop {
        anchors.fill: parent
        enabled: upload.enabled && page.sheet === null
        onDropped: dropped => library.upload(dropped)
    }

    Alert {
        id: alert

        readonly property string problem: library.operation.error

        title: qsTr("Couldn’t complete the file operation")
        text: problem
        onProblemChanged: problem !== "" && open()
        onClosed: library.operation.error = ""
    }

    PopupFactory {
        id: actions

        Menu {
            id: menu

            required property FileRow row
            // The row may be deleted while its menu is open.
            readonly property string file: row?.file ?? ""
            readonly property bool free: !library.operation.running && file !== ""

            MenuItem {
                enabled: menu.free
                text: qsTr("Preview")
                icon.name: "eye"
                onTriggered: library.showPreview(menu.file)
            }

            MenuItem {
                enabled: menu.free
                text: qsTr("Download")
                icon.name: VynIcon.download
                onTriggered: library.download(menu.file)
            }

            MenuSeparator {}

            MenuItem {
                enabled: menu.free
                text: qsTr("Ask Vyn…")
                icon.name: "sparkles"
                onTriggered: library.askVyn(menu.file)
            }

            MenuItem {
                enabled: menu.free
                text: qsTr("Send a Copy…")
                icon.name: VynIcon.forward
                onTriggered: page.openSheet(sending, menu.file)
            }

            MenuItem {
                offered: menu.row?.manageable ?? false
                enabled: menu.free && !library.loading
                text: qsTr("Manage Access…")
                icon.name: "person.badge.key"
                onTriggered: page.openSheet(access, menu.file)
            }

            MenuItem {
                offered: (menu.row?.link ?? "") !== ""
                enabled: menu.free
                text: qsTr("Copy Link")
                icon.name: "link"
                onTriggered: Clipboard.copy(menu.row.link)
            }
        }
    }

    Component {
        id: look

        FilePreview {
            index: 0
            opens: false
            onClosed: {
                library.endPreview();
                destroy();
            }
        }
    }

    Component {
        id: access

        FileAccessSheet {
            files: library
            onClosed: {
                page.sheet = null;
                destroy();
            }
        }
    }

    Component {
        id: sending

        ForwardFile {
            store: page.store
            files: library
            onClosed: {
                page.sheet = null;
                destroy();
            }
        }
    }
}
