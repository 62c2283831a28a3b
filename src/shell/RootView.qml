import QtQuick
import Vyn

/// What the main window shows: the signed-in account's chats, or the ways to sign in.
FocusScope {
    id: root

    required property AppStateViewModel model
    readonly property bool restoring: model.restoring
    readonly property size leastSize: content.sourceComponent === signedIn ? Qt.size(700, 550) : Qt.size(implicitWidth, implicitHeight)
    /// It is known who is signed in, and shown.
    property bool settled: false

    /// Everything that belonged to the last session goes with it.
    function begin() {
        content.sourceComponent = null;
        content.sourceComponent = model.signedIn ? signedIn : model.restoring ? progress : welcome;
        // A sheet of the last session may have had the keyboard.
        forceActiveFocus();
        settled = !model.restoring;
    }

    implicitWidth: content.implicitWidth
    implicitHeight: content.implicitHeight
    onRestoringChanged: begin()
    Component.onCompleted: begin()

    // Who is signed in changes a moment earlier, while the last session is still there.
    Connections {
        target: root.model

        function onSessionEnded() {
            root.begin();
        }
    }

    Loader {
        id: content

        anchors.fill: parent
        focus: true
    }

    Component {
        id: signedIn

        SignedInView {
            focus: true
            model: root.model
        }
    }

    Component {
        id: progress

        Item {
            implicitWidth: 280
            implicitHeight: 350

            Spinner {
                anchors.centerIn: parent
            }
        }
    }

    Component {
        id: welcome

        WelcomeView {
            focus: true
            model: root.model
        }
    }
}
