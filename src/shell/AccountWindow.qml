import QtQuick
import Vyn

/// A window that belongs to the signed-in account. Its content is created again for each account.
AppWindow {
    id: window

    required property AppStateViewModel model
    /// The name of the QML file with the content, without its suffix.
    required property string view
    /// Shown while nobody is signed in.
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

    // Don't use `signedIn` for this: it changes while the previous session still exists.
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

        LazyView {
            view: window.view
            values: ({ store: present.chats })

            CurrentChats {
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
