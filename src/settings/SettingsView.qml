import QtQuick
import Vyn

/// The settings, with the list of pages and the selected page. A page is created again for another account.
Item {
    id: view

    required property AppStateViewModel model
    /// The name of a page that was requested outside of the settings, or empty.
    readonly property string requested: model.requestedSettingsPage
    property bool begun: false
    readonly property bool restoring: model.restoring

    function takeRequest() {
        if (requested === "")
            return;
        settings.open(requested);
        list.choose(settings.shown);
        model.requestedSettingsPage = "";
    }

    function begin() {
        detail.sourceComponent = null;
        const special = { [-1]: nothing, [SettingsViewModel.Connectors]: connectors, [SettingsViewModel.Vault]: vault };
        detail.sourceComponent = special[settings.shown] ?? page;
    }

    onRequestedChanged: begun && takeRequest()
    onRestoringChanged: restoring || begin()
    Component.onCompleted: {
        begun = true;
        takeRequest();
        begin();
    }

    SettingsViewModel {
        id: settings

        onShownChanged: view.begin()
    }

    // This signal is used instead of `signedIn`, which changes while the old session still exists.
    Connections {
        target: view.model

        function onSessionEnded() {
            view.begin();
        }
    }

    SettingsList {
        id: list

        height: parent.height
        settings: settings
    }

    Separator {
        id: divider

        anchors.left: list.right
        height: parent.height
        upright: true
    }

    DragArea {
        anchors.fill: strip
    }

    Loader {
        id: detail

        anchors.left: divider.right
        anchors.right: parent.right
        anchors.bottom: parent.bottom
        // All other pages extend to the top edge of the window.
        height: parent.height - (settings.shown === SettingsViewModel.Connectors ? strip.height : 0)
    }

    // Pages fade out below the top edge of the window.
    Rectangle {
        id: strip

        anchors.left: divider.right
        anchors.right: parent.right
        height: 28
        visible: settings.shown !== SettingsViewModel.Vault
        gradient: Gradient {
            GradientStop {
                position: 0.4
                color: Theme.content
            }

            GradientStop {
                position: 1
                color: Qt.alpha(Theme.content, 0)
            }
        }

        DragArea {
            anchors.fill: parent
        }
    }

    Component {
        id: nothing

        Item {
            NoResults {
                anchors.centerIn: parent
                width: Math.min(implicitWidth, parent.width - 2 * Theme.pageMargin)
                search: settings.search
            }
        }
    }

    Component {
        id: connectors

        ConnectorsView {
            model: view.model
        }
    }

    Component {
        id: vault

        VaultView {
            model: view.model
        }
    }

    Component {
        id: page

        SettingsDetail {
            model: view.model
            page: settings.shown
            title: settings.title
            invitation: settings.invitation
        }
    }
}
