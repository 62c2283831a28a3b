import QtQuick
import Vyn

/// Lets the user choose from the files that their account has stored on the service.
Sheet {
    id: picker

    // Set only one of these: see `LibraryPickerModel`.
    property Conversation conversation: null
    property ChatStore store: null

    /// Emitted with a list of `LibraryFile`.
    signal attached(var files)

    implicitWidth: 484
    implicitHeight: 376
    padding: 18
    topPadding: 18
    mainButton: attach

    LibraryPickerModel {
        id: model

        conversation: picker.conversation
        store: picker.store
        query: search.written
        onAttached: files => {
            picker.attached(files);
            picker.close();
        }
    }

    contentItem: FocusScope {
        focus: true

        Label {
            anchors.verticalCenter: search.verticalCenter
            style: Label.Headline
            text: qsTr("Files")
            Accessible.role: Accessible.Heading
        }

        SearchField {
            id: search

            anchors.right: parent.right
            width: 200
            compact: true
            focus: true
            scope: qsTr("Search files")
            results: list.rows
            Keys.onDownPressed: list.forceActiveFocus(Qt.TabFocusReason)
        }

        RowList {
            id: list

            anchors.top: search.bottom
            anchors.topMargin: Theme.space12
            anchors.bottom: line.top
            // The background of selected rows extends beyond their texts.
            x: -Theme.space10
            width: parent.width + 2 * Theme.space10
            spacing: 0
            pressedByReturn: false
            model: model.rows
            Accessible.name: qsTr("Files")

            delegate: LibraryFileRow {
                width: list.width
                reached: index === list.reached
                onPicked: modifiers => {
                    list.touch(index);
                    if (modifiers & Qt.ControlModifier)
                        model.toggle(file);
                    else if (modifiers & Qt.ShiftModifier)
                        model.extend(file);
                    else
                        model.choose(file);
                }
                onClicked: model.toggle(file)
                onOpened: {
                    model.choose(file);
                    model.attach();
                }
            }
        }

        EmptyState {
            anchors.centerIn: list
            visible: model.empty
            icon: search.written.trim() !== "" ? "magnifyingglass" : VynIcon.files
            title: search.written.trim() !== "" ? qsTr("No results for “%1”").arg(search.written) : qsTr("No files")
        }

        Separator {
            id: line

            anchors.bottom: attach.top
            anchors.bottomMargin: Theme.space12
            x: -picker.padding
            width: picker.width
        }

        Spinner {
            anchors.verticalCenter: attach.verticalCenter
            visible: model.loading
        }

        OutcomeText {
            id: problem

            anchors.verticalCenter: attach.verticalCenter
            visible: !model.loading && text !== ""
            style: Label.Callout
            color: Theme.secondary
            text: model.error
        }

        Button {
            anchors.left: problem.visible ? problem.right : parent.left
            anchors.leftMargin: problem.visible ? Theme.space8 : 0
            anchors.verticalCenter: attach.verticalCenter
            visible: !model.loading && (model.error !== "" || model.hasMore)
            text: model.error !== "" ? qsTr("Try Again") : qsTr("Load more")
            onClicked: model.error !== "" ? model.retry() : model.loadMore()
        }

        Button {
            anchors.right: attach.left
            anchors.rightMargin: Theme.space8
            anchors.bottom: parent.bottom
            text: qsTr("Cancel")
            onClicked: picker.close()
        }

        Button {
            id: attach

            anchors.right: parent.right
            anchors.bottom: parent.bottom
            kind: Button.Accent
            enabled: model.canAttach
            text: qsTr("Attach")
            onClicked: model.attach()
        }
    }
}
