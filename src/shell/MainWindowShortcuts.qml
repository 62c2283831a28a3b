import QtQuick
import Vyn

/// The keyboard shortcuts of the main window.
Item {
    id: keys

    required property ChatStore chats
    required property WindowNavigation navigation

    signal refreshing

    Shortcut {
        sequence: "Ctrl+K"
        onActivated: keys.navigation.startSearch()
    }

    Shortcut {
        sequence: "Ctrl+Shift+A"
        onActivated: ProgramWindows.open("ask")
    }

    Shortcut {
        sequence: "Ctrl+N"
        onActivated: keys.navigation.newChat()
    }

    Shortcut {
        sequence: "Ctrl+R"
        onActivated: keys.refreshing()
    }

    Shortcut {
        sequence: "Ctrl+["
        enabled: keys.chats.visits.canGoBack
        onActivated: keys.navigation.goBack()
    }

    Shortcut {
        sequence: "Ctrl+]"
        enabled: keys.chats.visits.canGoForward
        onActivated: keys.navigation.goForward()
    }

    Shortcut {
        sequence: "Ctrl+Alt+U"
        onActivated: keys.navigation.nextUnreadChat()
    }

    Shortcut {
        sequence: "Alt+Up"
        onActivated: keys.navigation.stepChat(-1)
    }

    Shortcut {
        sequence: "Alt+Down"
        onActivated: keys.navigation.stepChat(1)
    }

    Shortcut {
        sequence: "Ctrl+Alt+S"
        onActivated: keys.navigation.detailOnly = !keys.navigation.detailOnly
    }
}
