import QtQuick
import Vyn

/// A small window above the others, for a question to the account's main agent.
AppWindow {
    id: window

    required property AppStateViewModel model
    /// Another page lies over the question, and needs its room.
    readonly property bool grown: panel.item?.covered ?? false
    readonly property bool capturing: asking.draft?.capturing ?? false
    readonly property size wanted: grown ? Qt.size(860, 620) : Qt.size(464, panel.item?.implicitHeight ?? 200)

    /// It stays on the screen until the window has gone.
    property AskVynDraft shown: null

    title: qsTr("Ask Vyn")
    flags: Qt.Window | Qt.FramelessWindowHint | Qt.WindowStaysOnTopHint
    background: Theme.popover
    leastSize: wanted
    size: wanted
    buttons.visible: false
    onClosing: asking.close()
    // What it shows goes with it, and so before the draft.
    onVisibleChanged: panel.active = visible || aside
    // The panel shall not be on the picture.
    onCapturingChanged: {
        if (capturing) {
            aside = true;
            hide();
        } else {
            if (asking.draft)
                comeForward();
            aside = false;
        }
    }
    Component.onCompleted: {
        asking.begin();
        centre();
    }

    PresentChats {
        id: present

        model: window.model
    }

    QuickAskPlace {
        id: asking

        store: present.chats
        // It was sent, or its account has gone.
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

    LateView {
        id: panel

        anchors.fill: parent
        view: "AskVynSheet"
        values: ({ draft: window.shown })
        handlers: ({ cancelled: () => window.close() })
        wanted: window.shown !== null
    }
}
