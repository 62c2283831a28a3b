import QtQuick
import Vyn

/// Marks up a screenshot before it is attached, or a photo of the draft.
Sheet {
    id: sheet

    required property ScreenshotEditorModel editor
    readonly property bool writes: editor.toolIcons[editor.tool] === "textformat"

    implicitWidth: 690
    implicitHeight: 480
    padding: 18
    topPadding: 18
    mainButton: saveButton
    spokenTitle.name: qsTr("Markup")
    closePolicy: editor.saving || editor.edited ? Sheet.NoAutoClose : Sheet.CloseOnEscape
    onWritesChanged: {
        if (writes)
            label.forceActiveFocus(Qt.OtherFocusReason);
        else
            tools.forceActiveFocus(Qt.OtherFocusReason);
    }

    DiscardQuestion {
        page: sheet
        asks: sheet.editor.edited && !sheet.editor.saving
    }

    Connections {
        target: sheet.editor

        function onLabelWanted() {
            label.forceActiveFocus(Qt.OtherFocusReason);
        }

        function onFinished() {
            sheet.accept();
        }
    }

    Shortcut {
        sequence: "Ctrl+Z"
        enabled: sheet.opened
        onActivated: sheet.editor.undo()
    }

    contentItem: FocusScope {
        enabled: !sheet.editor.saving

        SegmentedControl {
            id: tools

            focus: true
            titles: sheet.editor.tools
            icons: sheet.editor.toolIcons
            currentIndex: sheet.editor.tool
            onActivated: index => sheet.editor.tool = index
            Accessible.name: qsTr("Markup")
        }

        Button {
            anchors.right: parent.right
            enabled: sheet.editor.canUndo
            icon.name: "arrow.uturn.backward"
            text: qsTr("Undo")
            onClicked: sheet.editor.undo()
        }

        TextField {
            id: label

            y: tools.height + Theme.space14
            width: parent.width
            visible: sheet.writes
            placeholderText: qsTr("Type, then click the photo")
            value: sheet.editor.label
            onEdited: value => sheet.editor.label = value
            Keys.onReturnPressed: tools.forceActiveFocus(Qt.OtherFocusReason)
            Keys.onEnterPressed: tools.forceActiveFocus(Qt.OtherFocusReason)
            Keys.onPressed: event => {
                // With an empty field, Ctrl+Z undoes the last mark.
                if (length > 0 || !event.matches(StandardKey.Undo))
                    return;
                sheet.editor.undo();
                event.accepted = true;
            }
        }

        Rectangle {
            id: area

            anchors.top: label.visible ? label.bottom : tools.bottom
            anchors.topMargin: Theme.space14
            anchors.bottom: saveButton.top
            anchors.bottomMargin: Theme.space14
            width: parent.width
            radius: Theme.tileRadius
            color: Theme.pictureRoom

            Spinner {
                anchors.centerIn: parent
                visible: picture.implicitWidth === 0 && sheet.editor.error === ""
            }

            ShownPicture {
                id: picture

                readonly property real fitted: Math.min(area.width / Math.max(implicitWidth, 1), area.height / Math.max(implicitHeight, 1))

                anchors.centerIn: parent
                // Use whole pixels. Otherwise, the picture has black edges when Qt draws without a graphics
                // card.
                width: Math.min(Math.ceil(implicitWidth * fitted), area.width)
                height: Math.min(Math.ceil(implicitHeight * fitted), area.height)
                picture: sheet.editor.preview
                Accessible.role: Accessible.Graphic
                Accessible.name: qsTr("Photo")

                MarkCanvas {
                    anchors.fill: parent
                    editor: sheet.editor
                }
            }
        }

        FailureText {
            anchors.left: parent.left
            anchors.right: cancelButton.left
            anchors.rightMargin: Theme.space12
            anchors.verticalCenter: saveButton.verticalCenter
            style: Label.Callout
            maximumLineCount: 2
            elide: Text.ElideRight
            text: sheet.editor.error
        }

        Button {
            id: cancelButton

            anchors.right: saveButton.left
            anchors.rightMargin: Theme.space8
            anchors.bottom: parent.bottom
            text: qsTr("Cancel")
            onClicked: sheet.reject()
        }

        Button {
            id: saveButton

            anchors.right: parent.right
            anchors.bottom: parent.bottom
            kind: Button.Accent
            enabled: sheet.editor.canSave || sheet.editor.saving
            busy: sheet.editor.saving
            text: sheet.editor.editing ? qsTr("Done") : qsTr("Attach")
            onClicked: sheet.editor.save()
        }
    }
}
