import QtQuick
import Vyn

/// The content of the main window for a signed-in account: the sidebar and the open chat.
FocusScope {
    id: view

    required property AppStateViewModel model
    required property ChatStore chats
    /// The width that the person has chosen by dragging.
    property real wantedWidth: WindowSize.sidebarIdealWidth
    readonly property alias title: window.title
    readonly property real sidebarWidth: Math.max(WindowSize.sidebarMinimumWidth,
        Math.min(wantedWidth, WindowSize.sidebarMaximumWidth, width - WindowSize.detailMinimumWidth))

    readonly property string accountError: model.accountError

    function refresh() {
        window.refresh();
        contacts.refresh();
    }

    /// Moves the focus to the list in the sidebar. Returns false if the sidebar is hidden.
    function enterList(): bool {
        if (sidebar.visible)
            sidebar.enter();
        return sidebar.visible;
    }

    function enterChat() {
        detail.forceActiveFocus();
    }

    onAccountErrorChanged: {
        if (accountError === "")
            return;
        FailureNotices.add(qsTr("Account"), accountError);
        model.accountError = "";
    }

    Keys.onEscapePressed: event => event.accepted = detail.activeFocus && enterList()
    // Text that is typed while no field has the focus goes to the open chat, or to the search for contacts.
    Keys.onPressed: event => {
        event.accepted = event.text > " " && !(event.modifiers & (Qt.ControlModifier | Qt.AltModifier | Qt.MetaModifier))
            && (ways.people ? sidebar.search(event.text) : detail.write(event.text));
    }

    Binding {
        target: view.chats
        property: "windowActive"
        value: view.Window.active
    }

    MainWindowViewModel {
        id: window

        app: view.model
        chats: view.chats
        navigation: ways
    }

    WindowNavigation {
        id: ways

        chats: view.chats
        onActionErrorChanged: {
            if (actionError === "")
                return;
            FailureNotices.add(qsTr("Couldn’t complete the action"), actionError);
            actionError = "";
        }
    }

    Connections {
        target: view.Window.window

        function onVisibleChanged(visible: bool) {
            window.open = visible;
        }
    }

    MainWindowShortcuts {
        chats: view.chats
        navigation: ways
        onRefreshing: view.refresh()
    }

    Sidebar {
        id: sidebar

        width: view.sidebarWidth
        height: parent.height
        visible: !ways.detailOnly
        model: view.model
        chats: view.chats
        navigation: ways
        onRefreshing: view.refresh()
        onEntered: detail.forceActiveFocus(Qt.TabFocusReason)
    }

    DetailColumn {
        id: detail

        x: sidebar.visible ? sidebar.width : 0
        width: parent.width - x
        height: parent.height
        focus: true
        chats: view.chats
        navigation: ways
        onRefreshing: window.refresh()
    }

    ContactsRefresher {
        id: contacts

        directory: ways.directory
        shown: ways.people
    }

    MainWindowSheets {
        navigation: ways
    }

    // Next to the window's buttons
    RoundButton {
        x: 64
        y: Theme.space8
        visible: ways.detailOnly
        text: qsTr("Show Sidebar")
        icon.name: "chevron.right"
        icon.width: 16
        onClicked: ways.detailOnly = false
    }

    // The handle between the sidebar and the chat
    MouseArea {
        property real grip

        x: sidebar.width - 4
        width: 7
        height: parent.height
        visible: sidebar.visible
        cursorShape: Qt.SplitHCursor
        onPressed: mouse => grip = mouse.x
        onPositionChanged: mouse => view.wantedWidth = x + mouse.x - grip + 4
        onDoubleClicked: view.wantedWidth = WindowSize.sidebarIdealWidth
    }
}
