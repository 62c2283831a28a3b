import QtQuick
import Vyn

/// The badge of an outside service, white in both themes.
Rectangle {
    id: badge

    /// The service's id.
    required property string provider
    property real size: 30
    /// The services that have an icon of their own.
    readonly property var drawn: ["github", "gmail", "google_calendar", "google_drive", "granola", "linear", "notion", "outlook"]
    readonly property bool isDrawn: drawn.includes(provider)
    readonly property bool isWord: provider === "composio_linkedin"

    implicitWidth: size
    implicitHeight: size
    radius: 0.24 * size
    color: Theme.connectorTile
    border.width: 1
    border.color: Theme.connectorEdge
    Accessible.ignored: true

    Icon {
        anchors.centerIn: parent
        visible: !badge.isWord
        size: 0.66 * badge.size
        name: badge.isDrawn ? "connector-" + badge.provider : badge.provider === "plaid" ? "building.columns.fill" : VynIcon.connectors
        color: badge.isDrawn ? "transparent" : badge.provider === "plaid" ? Theme.connectorInk : Theme.connectorOther
    }

    Rectangle {
        anchors.centerIn: parent
        visible: badge.isWord
        width: 0.66 * badge.size
        height: width
        radius: 0.06 * badge.size
        color: Theme.accentFill

        Label {
            anchors.centerIn: parent
            font.pixelSize: 0.5 * badge.size
            font.weight: Font.Bold
            color: Theme.accentText
            text: "in"
        }
    }
}
