import QtQuick
import Vyn

/// The context menu of a text field.
Loader {
    id: opener

    /// A text field or text area.
    required property Item field
    property bool pastes: false

    /// Fields that accept more than text override these two functions.
    function canPaste(): bool {
        return field.canPaste;
    }

    function paste() {
        field.paste();
    }

    active: false

    function open() {
        field.forceActiveFocus(Qt.MouseFocusReason);
        pastes = canPaste();
        active = true;
        item.popup();
    }

    Connections {
        target: opener.field

        function onPressed(event: var) {
            FieldPress.deliverImmediately(opener.field);
            // The field takes the focus for this press. A menu that opens immediately would lose it again,
            // and the field its selection.
            if (event.button === Qt.RightButton)
                Qt.callLater(opener.open);
        }
    }

    sourceComponent: Menu {
        id: menu

        readonly property bool chosen: opener.field.selectedText !== ""
        readonly property bool secret: (opener.field.echoMode ?? TextInput.Normal) !== TextInput.Normal

        MenuItem {
            text: qsTr("Undo")
            enabled: opener.field.canUndo
            shortcutText: "Ctrl Z"
            onTriggered: opener.field.undo()
        }

        MenuItem {
            text: qsTr("Redo")
            enabled: opener.field.canRedo
            shortcutText: "Ctrl Shift Z"
            onTriggered: opener.field.redo()
        }

        MenuSeparator {}

        MenuItem {
            text: qsTr("Cut")
            enabled: menu.chosen && !menu.secret && !opener.field.readOnly
            shortcutText: "Ctrl X"
            onTriggered: opener.field.cut()
        }

        MenuItem {
            text: qsTr("Copy")
            enabled: menu.chosen && !menu.secret
            shortcutText: "Ctrl C"
            onTriggered: opener.field.copy()
        }

        MenuItem {
            text: qsTr("Paste")
            enabled: opener.pastes
            shortcutText: "Ctrl V"
            onTriggered: opener.paste()
        }

        MenuItem {
            text: qsTr("Select All")
            enabled: opener.field.length > 0
            shortcutText: "Ctrl A"
            onTriggered: opener.field.selectAll()
        }
    }
}
