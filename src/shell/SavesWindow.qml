import QtQuick
import Vyn

/// What the signed-in account has saved. Another account has its own.
AppWindow {
    id: window

    required property AppStateViewModel model

    title: qsTr("Saves")
    leastSize: Qt.size(620, 400)
    size: Qt.size(780, 550)

    function begin() {
        content.sourceComponent = null;
        content.sourceComponent = model.signedIn ? saves : nobody;
        content.forceActiveFocus();
    }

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
        id: saves

        LateView {
            view: "SavesContent"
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
                icon: VynIcon.saves
                title: qsTr("Sign in to view Saves")
            }
        }
    }
}
