import QtQuick
import Vyn

/// The settings: the list of their pages, and the one that is shown. A page is made anew for another account.
Item {
    id: view

    required property AppStateViewModel model
    /// Somebody asks for a page from elsewhere.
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

    // Who is signed in changes a moment earlier, while the last session is still there.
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
        // Others go up to the window's edge.
        height: parent.height - (settings.shown === SettingsViewModel.Connectors ? strip.height : 0)
    }

    // Pages scroll out of sight under the window's edge.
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
