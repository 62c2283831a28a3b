import QtQuick
import Vyn

/// Lets the user choose a photo, and the part of it that others see.
Item {
    id: view

    /// The name and the current photo of the account.
    required property string name
    required property string url

    readonly property bool framing: !!photo.picture

    signal uploadWanted(photo: ProfilePhotoModel)
    signal saved

    function confirm(event: KeyEvent) {
        event.accepted = save.visible && save.enabled;
        if (event.accepted)
            save.clicked();
    }

    // Take the focus, so that Return saves the photo.
    onFramingChanged: framing && forceActiveFocus()
    Keys.onReturnPressed: event => confirm(event)
    Keys.onEnterPressed: event => confirm(event)

    ProfilePhotoModel {
        id: photo

        onSaved: view.saved()
    }

    Column {
        anchors.horizontalCenter: parent.horizontalCenter
        y: Theme.space8
        width: parent.width - 44
        spacing: Theme.space16
        enabled: !photo.busy

        ChatAvatar {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: !view.framing
            size: photo.diameter
            name: view.name
            url: view.url
        }

        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: !view.framing
            spacing: Theme.space8

            Button {
                icon.name: "photo"
                text: qsTr("Photos")
                onClicked: photo.choosePhoto()
            }

            Button {
                icon.name: "folder"
                text: qsTr("Choose File…")
                onClicked: photo.chooseFile()
            }
        }

        Item {
            id: circle

            anchors.horizontalCenter: parent.horizontalCenter
            width: photo.diameter
            height: photo.diameter
            visible: view.framing
            activeFocusOnTab: true
            Accessible.role: Accessible.Graphic
            Accessible.name: qsTr("Photo. Move it with the arrow keys.")

            function move(x: real, y: real) {
                photo.drag(x, y);
                photo.drop();
            }

            Keys.onLeftPressed: move(-5, 0)
            Keys.onRightPressed: move(5, 0)
            Keys.onUpPressed: move(0, -5)
            Keys.onDownPressed: move(0, 5)

            Item {
                anchors.fill: parent
                clip: true

                ShownPicture {
                    x: photo.place.x
                    y: photo.place.y
                    width: photo.place.width
                    height: photo.place.height
                    picture: photo.picture
                }

                // Covers the corners of the photo, so that only the circle is visible.
                Rectangle {
                    anchors.centerIn: parent
                    width: parent.width + 2 * border.width
                    height: width
                    radius: width / 2
                    border.width: Math.ceil(parent.width * 0.21)
                    border.color: Theme.popover
                    color: "transparent"
                }
            }

            DragHandler {
                target: null
                dragThreshold: 10
                cursorShape: active ? Qt.ClosedHandCursor : Qt.OpenHandCursor
                onTranslationChanged: {
                    if (active)
                        photo.drag(translation.x, translation.y);
                }
                onActiveChanged: {
                    if (!active)
                        photo.drop();
                }
            }

            FocusRing {
                around: parent.height / 2
                visible: parent.activeFocus
            }
        }

        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: view.framing
            spacing: Theme.space8

            Icon {
                anchors.verticalCenter: parent.verticalCenter
                size: 18
                name: "minus.magnifyingglass"
                color: Theme.secondary
            }

            Slider {
                width: photo.diameter - 52
                from: 1
                to: 4
                text: qsTr("Zoom")
                value: photo.zoom
                onMoved: photo.zoom = value
            }

            Icon {
                anchors.verticalCenter: parent.verticalCenter
                size: 18
                name: "plus.magnifyingglass"
                color: Theme.secondary
            }
        }

        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: view.framing
            spacing: Theme.space8

            Button {
                text: qsTr("Cancel")
                onClicked: photo.cancel()
            }

            Button {
                id: save

                kind: Button.Main
                text: qsTr("Save")
                onClicked: view.uploadWanted(photo)
            }
        }

        Spinner {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: photo.busy
        }

        FailureText {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            text: photo.error
        }
    }
}
