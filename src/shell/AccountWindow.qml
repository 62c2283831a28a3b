import QtQuick
import Vyn

/// Shows something of the signed-in account. Another account has its own.
AppWindow {
    id: window

    required property AppStateViewModel model
    /// The name of the file that shows it, without its ending.
    required property string view
    /// What stands there while nobody is signed in.
    required property string icon
    required property string invitation
    readonly property bool restoring: model.restoring

    function begin() {
        content.sourceComponent = null;
        content.sourceComponent = model.signedIn ? own : nobody;
        content.forceActiveFocus();
    }

    onRestoringChanged: restoring || begin()
    Component.onCompleted: begin()

    // Who is signed in changes a moment earlier, while the last session is still there.
    Connections {
        target: window.model

        function onSessionEnded() {
            window.begin();
        }
    }

    Loader {
        id: content

        anchors.fill: parent
        focus: true
    }

    Component {
        id: own

        LateView {
            view: window.view
            values: ({ store: present.chats })

            PresentChats {
                id: present

                model: window.model
            }
        }
    }

    Component {
        id: nobody

        DragArea {
            EmptyState {
                anchors.centerIn: parent
                icon: window.icon
                title: window.invitation
            }
        }
    }
}
