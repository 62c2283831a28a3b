import QtQuick
import Vyn

/// The vault of the signed-in account. It is locked when its window loses the focus or the page closes.
FocusScope {
    id: page

    required property AppStateViewModel model

    /// Moves the focus to this page, so that it gets Return and Escape, unless another control has the focus.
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
