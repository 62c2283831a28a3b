import QtQuick
import Vyn

/// The content of the main window: the chats of the signed-in account, or the sign-in.
FocusScope {
    id: root

    required property AppStateViewModel model
    /// The maximum width of the window on its screen.
    property real room: WindowSize.defaultWidth
    readonly property bool restoring: model.restoring
    property bool signedIn: false
    /// The saved sign-in has been read, and the stored chats have been loaded.
    readonly property bool settled: !model.restoring && content.status === Loader.Ready && (content.item as MainWindowView)?.chats.restored !== false
    /// True while the window grows from the size of the sign-in to that of the chats. Afterwards, its minimum
    /// size is smaller.
    property bool leavingLogin: false
    readonly property string title: (content.item as MainWindowView)?.title || qsTr("Vyn OS")
    readonly property size defaultSize: Qt.size(WindowSize.defaultWidth, WindowSize.defaultHeight)
    readonly property size size: signedIn ? defaultSize : Qt.size(implicitWidth, implicitHeight)
    readonly property size minimumContentSize: !signedIn || leavingLogin ? size : Qt.size(WindowSize.chatWidth, WindowSize.minimumHeight)

    /// Creates the content again, so that nothing of the previous session remains.
    function begin() {
        content.sourceComponent = null;
        content.sourceComponent = model.signedIn ? chats : model.restoring ? progress : welcome;
        // The window only grows when there is content for it.
        signedIn = model.signedIn;
        if (content.sourceComponent === welcome)
            leavingLogin = true;
        if (model.expiring || model.switchingInBackground)
            UserInput.ignoreKeyPresses();
        // A sheet of the previous session may have had the focus.
        content.forceActiveFocus();
        // If the person has signed in by keyboard, move the focus to the list.
        if (UserInput.usesKeyboard())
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

    // Delayed, because the sizes that depend on each other are still changing.
    Timer {
        interval: 0
        running: root.leavingLogin && root.signedIn && root.width >= Math.min(WindowSize.defaultWidth, root.room)
        onTriggered: root.leavingLogin = false
    }

    // Don't use `signedIn` for this: it changes while the previous session still exists.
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

            CurrentChats {
                id: present

                model: root.model
            }

            IncomingShares {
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

            // The window only appears if reading the sign-in takes long.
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

        LazyView {
            view: "WelcomeView"
            values: ({ model: root.model })
        }
    }
}
