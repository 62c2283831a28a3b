import QtQuick
import Vyn

/// A small window above the others, for a question to the account's main agent.
AppWindow {
    id: window

    required property AppStateViewModel model
    /// Whether another page covers the question, and needs a larger window.
    readonly property bool grown: panel.item?.covered ?? false
    readonly property bool capturing: asking.draft?.capturing ?? false
    readonly property size wanted: grown ? Qt.size(860, 620) : Qt.size(464, panel.item?.implicitHeight ?? 200)

    /// The question that is shown. It is kept until the window has closed.
    property AskVynDraft shown: null

    title: qsTr("Ask Vyn")
    flags: Qt.Window | Qt.FramelessWindowHint | Qt.WindowStaysOnTopHint
    background: Theme.popover
    minimumContentSize: wanted
    size: wanted
    buttons.visible: false
    onClosing: asking.close()
    // Delete the panel as soon as the window closes, because the draft is deleted soon after that.
    onVisibleChanged: panel.active = visible || aside
    // Hide the window while a screenshot is taken.
    onCapturingChanged: {
        if (capturing) {
            aside = true;
            hide();
        } else {
            if (asking.draft)
                bringToFront();
            aside = false;
        }
    }
    Component.onCompleted: {
        asking.begin();
        centre();
    }

    CurrentChats {
        id: present

        model: window.model
    }

    QuickAskModel {
        id: asking

        store: present.chats
        // If the draft is gone, the question was sent or the account has signed out.
        onDraftChanged: {
            if (draft)
                window.shown = draft;
            else
                window.close();
        }
    }

    DragArea {
        anchors.fill: parent
        maximises: false
    }

    WindowButton {
        x: Theme.space12 - padding
        y: Theme.space8 - padding
        text: qsTr("Close")
        onClicked: window.close()

        Repeater {
            model: [45, -45]

            Rectangle {
                required property real modelData

                anchors.centerIn: parent
                width: 7
                height: 1
                rotation: modelData
                antialiasing: true
                color: Theme.secondary
            }
        }
    }

    LazyView {
        id: panel

        anchors.fill: parent
        view: "AskVynSheet"
        values: ({ draft: window.shown })
        handlers: ({ cancelled: () => window.close() })
        wanted: window.shown !== null
    }
}
