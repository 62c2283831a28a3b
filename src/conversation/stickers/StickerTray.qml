import QtQuick
import QtQuick.Templates as T
import Vyn

/// The user's own stickers, with a button to add one.
FocusScope {
    id: tray

    required property ComposerTrayModel choices
    readonly property UserStickers stickers: choices.stickers

    signal chosen(var sticker)

    Component.onCompleted: stickers.refresh()

    Item {
        id: problem

        width: parent.width
        height: visible ? Math.max(reason.height, retry.visible ? retry.height : 0) + Theme.space8 : 0
        visible: tray.stickers.error !== ""

        OutcomeText {
            id: reason

            width: parent.width - (retry.visible ? retry.width + Theme.space8 : 0)
            style: Label.Callout
            color: Theme.secondary
            text: tray.stickers.error
        }

        LinkButton {
            id: retry

            anchors.right: parent.right
            visible: tray.stickers.canRetry
            text: qsTr("Retry")
            onClicked: tray.stickers.tryAgain()
        }
    }

    GridView {
        id: grid

        anchors.top: problem.bottom
        anchors.bottom: parent.bottom
        width: parent.width
        cellWidth: Math.floor(width / 4)
        cellHeight: 66 + Theme.space8
        clip: true
        boundsBehavior: Flickable.StopAtBounds
        model: tray.choices.tiles
        T.ScrollBar.vertical: ScrollBar {}
        Accessible.role: Accessible.List
        Accessible.name: qsTr("My stickers")

        delegate: Loader {
            required property int index
            required property var stickerId
            required property string url

            width: grid.cellWidth
            height: grid.cellHeight
            sourceComponent: index === 0 ? adding : sticker
        }
    }

    Component {
        id: adding

        Item {
            Clickable {
                id: tile

                anchors.horizontalCenter: parent.horizontalCenter
                width: 66
                height: 66
                focus: true
                enabled: !tray.stickers.busy
                opacity: down ? Theme.pressedOpacity : 1
                text: qsTr("Add sticker")
                Tooltip.text: text
                onClicked: ways.openUnder(tile)

                background: Rectangle {
                    radius: Theme.popoverRadius
                    color: Theme.quaternary

                    FocusRing {
                        around: parent.radius
                        visible: tile.visualFocus
                    }
                }

                contentItem: Item {
                    Icon {
                        anchors.centerIn: parent
                        size: 22
                        visible: !tray.stickers.busy
                        name: "plus"
                    }

                    Spinner {
                        anchors.centerIn: parent
                        visible: tray.stickers.busy
                    }
                }

                Menu {
                    id: ways

                    MenuItem {
                        icon.name: "photo"
                        text: qsTr("Photos…")
                        onTriggered: tray.stickers.choosePhoto()
                    }

                    MenuItem {
                        icon.name: "folder"
                        text: qsTr("Choose Image…")
                        onTriggered: tray.stickers.chooseFile()
                    }
                }
            }
        }
    }

    Component {
        id: sticker

        Item {
            id: cell

            readonly property var own: (parent as Loader)?.stickerId
            readonly property string url: (parent as Loader)?.url ?? ""

            StickerArt {
                id: art

                anchors.horizontalCenter: parent.horizontalCenter
                width: 66
                height: 66
                url: cell.url
                onSent: tray.chosen(cell.own)
                onMissed: tray.choices.renew(cell.own)
                Keys.onMenuPressed: menu.createObject(art).openUnder(art)

                MouseArea {
                    anchors.fill: parent
                    acceptedButtons: Qt.RightButton
                    onClicked: menu.createObject(art).popup()
                }
            }

            Component {
                id: menu

                Menu {
                    onClosed: destroy()

                    MenuItem {
                        icon.name: "trash"
                        text: qsTr("Remove from My stickers")
                        destructive: true
                        enabled: !tray.stickers.busy
                        onTriggered: tray.stickers.removeSticker(cell.own)
                    }
                }
            }
        }
    }
}
