import QtQuick
import Vyn

/// The photos in the private details of a contact.
Column {
    id: section

    required property PrivateContactEditor editor

    width: parent ? parent.width : implicitWidth
    spacing: Theme.space8

    Item {
        width: parent.width
        height: title.height

        Label {
            id: title

            font.weight: Font.Medium
            text: qsTr("Photos")
        }

        RoundButton {
            id: add

            anchors.right: parent.right
            anchors.verticalCenter: parent.verticalCenter
            size: 24
            glass: false
            enabled: section.editor.photos.count !== 20
            text: qsTr("Add photos")
            icon.name: "plus.circle"
            icon.color: Theme.secondary
            isOpen: menu.active
            onClicked: {
                menu.active = true;
                menu.item.openUnder(add);
            }
        }

        Loader {
            id: menu

            active: false

            sourceComponent: Menu {
                endsWithControl: true
                onClosed: menu.active = false

                MenuItem {
                    text: qsTr("Choose from Photos…")
                    icon.name: "photo.on.rectangle"
                    onTriggered: section.editor.choosePhotos()
                }

                MenuItem {
                    text: qsTr("Choose File…")
                    icon.name: "folder"
                    onTriggered: section.editor.chooseFiles()
                }
            }
        }
    }

    Flow {
        width: parent.width
        spacing: Theme.space8

        Repeater {
            model: section.editor.photos

            Item {
                id: tile

                required property string id

                width: 76
                height: 76

                ContactPhoto {
                    id: photo

                    anchors.fill: parent
                    radius: Theme.fieldRadius
                    editor: section.editor
                    photo: tile.id
                }

                Rectangle {
                    anchors.fill: parent
                    radius: Theme.fieldRadius
                    visible: !photo.loaded
                    color: Theme.quaternary

                    Spinner {
                        anchors.centerIn: parent
                        visible: !photo.failed
                    }

                    LinkButton {
                        anchors.centerIn: parent
                        visible: photo.failed
                        text: qsTr("Retry")
                        onClicked: photo.retry()
                    }
                }

                Clickable {
                    anchors.fill: parent
                    visible: photo.loaded
                    text: qsTr("Show photo")
                    onClicked: enlarged.make(tile, { picture: photo.whole }).openAt(tile)

                    FocusRing {
                        around: Theme.fieldRadius
                        visible: parent.visualFocus
                    }
                }

                Clickable {
                    anchors.right: parent.right
                    anchors.top: parent.top
                    anchors.margins: Theme.space4
                    implicitWidth: 18
                    implicitHeight: 18
                    text: qsTr("Remove")
                    Tooltip.text: text
                    onClicked: section.editor.removePhoto(tile.id)

                    background: Rectangle {
                        radius: 9
                        color: Theme.mediaMark
                    }

                    contentItem: Icon {
                        size: 10
                        name: "xmark"
                        color: Theme.mediaInk
                    }

                    FocusRing {
                        around: 9
                        visible: parent.visualFocus
                    }
                }
            }
        }
    }

    PopupFactory {
        id: enlarged

        Popover {
            id: page

            property var picture
            readonly property real share: Math.min(360 / whole.implicitWidth, 360 / whole.implicitHeight, 1)

            padding: Theme.space10
            contentWidth: whole.implicitWidth * share
            contentHeight: whole.implicitHeight * share

            contentItem: ShownPicture {
                id: whole

                picture: page.picture
            }
        }
    }
}
