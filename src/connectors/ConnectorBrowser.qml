import QtQuick
import Vyn

/// The connectors of the signed-in account, and the page of one of them.
FocusScope {
    id: browser

    required property AppStateViewModel model
    readonly property real inset: Math.max(Theme.pageMargin, (width - 620) / 2)

    ConnectorsModel {
        id: connectors

        app: browser.model
    }

    Shortcut {
        sequence: "Ctrl+["
        enabled: back.visible && back.enabled
        onActivated: back.clicked()
    }

    Shortcut {
        sequence: "Ctrl+R"
        enabled: again.visible
        onActivated: again.clicked()
    }

    Item {
        id: header

        x: browser.inset
        y: 18
        // Draws the button's shadow above the page.
        z: 1
        width: parent.width - 2 * x
        height: 32

        RoundButton {
            id: back

            x: -6
            anchors.verticalCenter: parent.verticalCenter
            visible: connectors.pageOpen
            enabled: !connectors.busy
            text: qsTr("Back to Connectors")
            icon.name: "chevron.left"
            onClicked: connectors.selected = ""
        }

        Label {
            anchors.left: back.visible ? back.right : parent.left
            anchors.leftMargin: back.visible ? Theme.space12 : 0
            anchors.verticalCenter: parent.verticalCenter
            style: Label.Display
            text: qsTr("Connectors")
            Accessible.role: Accessible.Heading
        }

        Label {
            anchors.right: again.left
            anchors.rightMargin: 6
            anchors.verticalCenter: parent.verticalCenter
            width: Math.min(implicitWidth, parent.width / 2)
            elide: Text.ElideRight
            color: Theme.secondary
            text: connectors.account
        }

        RoundButton {
            id: again

            anchors.right: parent.right
            anchors.rightMargin: -6
            anchors.verticalCenter: parent.verticalCenter
            size: 30
            visible: !connectors.busy
            glass: false
            text: qsTr("Refresh connectors")
            icon.name: "arrow.clockwise"
            icon.color: Theme.secondary
            Tooltip.text: qsTr("Refresh connectors (Ctrl+R)")
            onClicked: connectors.load()
        }

        Spinner {
            anchors.centerIn: again
            visible: connectors.busy
        }
    }

    FailureRow {
        id: failure

        anchors.top: header.bottom
        anchors.topMargin: Theme.space16
        x: browser.inset
        width: parent.width - 2 * x
        message: connectors.failure
        onRetried: connectors.load()
    }

    DetailPush {
        anchors.top: failure.visible ? failure.bottom : header.bottom
        anchors.bottom: parent.bottom
        width: parent.width
        surface: Theme.content
        page: connectors.pageOpen ? detail : null

        SearchField {
            id: search

            x: browser.inset
            y: Theme.space16
            width: parent.width - 2 * x
            compact: true
            scope: qsTr("Search connectors")
            placeholderText: scope
            rightPadding: 34
            value: connectors.search
            onEdited: value => connectors.search = value
            Keys.onEscapePressed: {
                clear();
                focus = false;
            }
            onAccepted: {
                connectors.openFirst();
                focus = false;
            }

            ClearButton {
                field: search
            }
        }

        PageColumn {
            anchors.top: search.bottom
            anchors.bottom: parent.bottom
            width: parent.width
            inset: browser.inset
            topPadding: Theme.space16
            bottomPadding: Theme.space24
            spacing: Theme.space24

            ConnectorGroup {
                title: qsTr("Connected")
                connectors: connectors.connected
                onChosen: provider => connectors.selected = provider
            }

            ConnectorGroup {
                title: qsTr("Available")
                connectors: connectors.available
                onChosen: provider => connectors.selected = provider
            }
        }

        NoResults {
            anchors.centerIn: parent
            width: parent.width - 2 * browser.inset
            visible: !connectors.empty && connectors.connected.count + connectors.available.count === 0
            search: connectors.search
        }

        EmptyState {
            anchors.centerIn: parent
            width: parent.width - 2 * browser.inset
            visible: connectors.empty && !connectors.busy && connectors.failure === ""
            icon: VynIcon.connectors
            title: qsTr("No connectors available")
        }
    }

    Component {
        id: detail

        ConnectorDetail {
            list: connectors
        }
    }
}
