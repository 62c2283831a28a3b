import QtQuick
import Vyn

/// The vault of the signed-in account: locked, or open for as long as somebody looks at it.
FocusScope {
    id: page

    required property AppStateViewModel model

    /// Return and Escape are for this page, unless the keyboard is in use elsewhere.
    function takeKeyboard() {
        if (!Window.activeFocusItem?.activeFocusOnTab)
            forceActiveFocus();
    }

    PrivateVaultModel {
        id: vault

        app: page.model
        active: page.Window.active
    }

    Loader {
        anchors.fill: parent
        focus: true
        sourceComponent: vault.store.unlocked ? open : locked
        onLoaded: page.takeKeyboard()
    }

    Component {
        id: locked

        VaultLanding {
            focus: true
            store: vault.store
        }
    }

    Component {
        id: open

        VaultBrowser {
            focus: true
            store: vault.store
        }
    }
}
