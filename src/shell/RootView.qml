import QtQuick
import Vyn

/// What the main window shows: the signed-in account's chats, or the ways to sign in.
FocusScope {
    id: root

    required property AppStateViewModel model
    /// The widest that the window can be on its screen.
    property real room: WindowSize.defaultWidth
    readonly property bool restoring: model.restoring
    property bool signedIn: false
    /// It is known who is signed in, and what is on the disk is there.
    readonly property bool settled: !model.restoring && content.status === Loader.Ready && (content.item as MainWindowView)?.chats.restored !== false
    /// The window grows from the small size of the sign-in. Once it has, the person may make it smaller.
    property bool leavingLogin: false
    readonly property string title: (content.item as MainWindowView)?.title || qsTr("Vyn OS")
    readonly property size defaultSize: Qt.size(WindowSize.defaultWidth, WindowSize.defaultHeight)
    readonly property size size: signedIn ? defaultSize : Qt.size(implicitWidth, implicitHeight)
    readonly property size leastSize: !signedIn || leavingLogin ? size : Qt.size(WindowSize.chatWidth, WindowSize.leastHeight)

    /// Everything that belonged to the last session goes with it.
    function begin() {
        content.sourceComponent = null;
        content.sourceComponent = model.signedIn ? chats : model.restoring ? progress : welcome;
        // The window grows once there is something to fill it.
        signedIn = model.signedIn;
        if (content.sourceComponent === welcome)
            leavingLogin = true;
        if (model.expiring || model.unawaited)
            Hands.ignoreKeys();
        // A sheet of the last session may have had the keyboard.
        content.forceActiveFocus();
        // Who has signed in by keys goes on in the list.
        if (Hands.useKeys())
            (content.item as MainWindowView)?.enterList();
    }

    implicitWidth: content.implicitWidth
    implicitHeight: content.implicitHeight
    onRestoringChanged: begin()
    Component.onCompleted: begin()

    ChatShares {
        id: shared

        model: root.model
    }

    // Not at once: sizes that belong together are still changing.
    Timer {
        interval: 0
        running: root.leavingLogin && root.signedIn && root.width >= Math.min(WindowSize.defaultWidth, root.room)
        onTriggered: root.leavingLogin = false
    }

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
        id: chats

        MainWindowView {
            id: view

            focus: true
            model: root.model
            chats: present.chats

            PresentChats {
                id: present

                model: root.model
            }

            ShareIntake {
                shares: shared
                store: present.chats
                onAdded: view.enterChat()
            }
        }
    }

    Component {
        id: progress

        Item {
            implicitWidth: 280
            implicitHeight: 350

            Spinner {
                id: spinner

                anchors.centerIn: parent
            }

            // Seen only when it takes long.
            Label {
                anchors.top: spinner.bottom
                anchors.topMargin: Theme.space16
                anchors.horizontalCenter: parent.horizontalCenter
                width: parent.width - 2 * Theme.space20
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.Wrap
                color: Theme.secondary
                text: qsTr("Waiting for your desktop’s password store")
            }
        }
    }

    Component {
        id: welcome

        LateView {
            view: "WelcomeView"
            values: ({ model: root.model })
        }
    }
}
