import QtQuick
import Vyn

/// A file of a saved message. A click opens it. If there is no copy of it, it can be downloaded again.
Item {
    id: row

    required property var modelData
    readonly property string name: modelData.name
    readonly property bool here: modelData.path !== ""
    property bool busy: false

    signal opened
    /// Emitted to download the file again.
    signal fetched

    implicitHeight: here ? plate.height : retry.visible ? retry.height : sign.height

    Clickable {
        id: plate

        width: parent.width
        height: Math.max(picture.height, 32) + 2 * Theme.space10
        visible: row.here
        opacity: down ? Theme.pressedOpacity : 1
        text: row.name
        Tooltip.text: qsTr("Preview")
        onClicked: row.opened()

        background: Rectangle {
            radius: Theme.fileCardRadius
            color: plate.hovered ? Theme.rowSelected : Theme.plate

            FocusRing {
                around: parent.radius
                visible: plate.visualFocus
            }
        }

        contentItem: Item {
            Item {
                id: picture

                x: Theme.space10
                anchors.verticalCenter: parent.verticalCenter
                width: thumbnail.loaded ? thumbnail.width : 32
                height: thumbnail.loaded ? thumbnail.height : 32

                SavedThumbnail {
                    id: thumbnail

                    file: row.modelData.path
                }

                Rectangle {
                    anchors.fill: parent
                    radius: Theme.tileRadius
                    color: Theme.quaternary
                    visible: !thumbnail.loaded

                    FileIcon {
                        anchors.centerIn: parent
                        size: 18
                        fileName: row.name
                        color: Theme.secondary
                    }
                }
            }

            Label {
                anchors.left: picture.right
                anchors.right: eye.left
                anchors.leftMargin: Theme.space10
                anchors.rightMargin: Theme.space10
                anchors.verticalCenter: parent.verticalCenter
                elide: Text.ElideMiddle
                text: row.name
                Accessible.ignored: true
            }

            Icon {
                id: eye

                anchors.right: parent.right
                anchors.rightMargin: Theme.space10
                anchors.verticalCenter: parent.verticalCenter
                size: 18
                name: "eye"
                color: Theme.secondary
            }
        }
    }

    Icon {
        id: sign

        anchors.verticalCenter: parent.verticalCenter
        visible: !row.here
        name: "exclamationmark.circle"
        color: Theme.secondary
    }

    Label {
        anchors.left: sign.right
        anchors.right: retry.visible ? retry.left : parent.right
        anchors.leftMargin: Theme.space8
        anchors.rightMargin: Theme.space10
        anchors.verticalCenter: parent.verticalCenter
        visible: !row.here
        color: Theme.secondary
        elide: Text.ElideMiddle
        text: row.modelData.fetchable ? row.name : qsTr("Media expired")
    }

    Button {
        id: retry

        anchors.right: parent.right
        anchors.verticalCenter: parent.verticalCenter
        implicitHeight: 26
        visible: row.modelData.fetchable
        enabled: !row.busy
        text: qsTr("Retry")
        onClicked: row.fetched()
    }
}
