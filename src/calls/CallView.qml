import QtQuick
import Vyn

/// The content of a call's window: its video, its status and its buttons.
FocusScope {
    id: view

    required property ChatStore store
    required property Call call
    /// Whether there is video from the other side.
    readonly property bool sees: call.video.hasFrames

    signal done

    // Two gradients that together look like a diagonal one.
    Rectangle {
        anchors.fill: parent
        gradient: Gradient {
            GradientStop {
                position: 0
                color: Theme.callBackground
            }

            GradientStop {
                position: 1
                color: Theme.callBackgroundEnd
            }
        }
    }

    Rectangle {
        anchors.fill: parent
        gradient: Gradient {
            orientation: Gradient.Horizontal

            GradientStop {
                position: 0
                color: "transparent"
            }

            GradientStop {
                position: 1
                color: Theme.callVeil
            }
        }
    }

    Loader {
        anchors.fill: parent
        active: view.sees

        sourceComponent: VideoPicture {
            source: view.call.video
            fills: true

            Rectangle {
                anchors.fill: parent
                gradient: Gradient {
                    GradientStop {
                        position: 0.14
                        color: Theme.callUpperShade
                    }

                    GradientStop {
                        position: 0.38
                        color: "transparent"
                    }

                    // The shade begins higher up if there is a text on it.
                    GradientStop {
                        position: view.call.notice !== "" || view.call.audioStalled ? 0.5 : 0.6
                        color: "transparent"
                    }

                    GradientStop {
                        position: view.call.notice !== "" || view.call.audioStalled ? 0.72 : 0.88
                        color: Theme.callLowerShade
                    }
                }
            }
        }
    }

    DragArea {
        anchors.fill: parent
    }

    Announcement {
        text: view.call.status
    }

    Announcement {
        text: view.call.notice
    }

    Announcement {
        text: view.call.audioStalled ? stalled.text : ""
    }

    Column {
        id: who

        anchors.horizontalCenter: parent.horizontalCenter
        y: 38 + (view.sees ? 0 : Math.max(0, Math.round((controls.y - 48 - height) / 2)))
        width: parent.width - 32
        spacing: 10

        ChatAvatar {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: !view.sees
            size: 92
            name: view.call.name
            url: view.call.avatar

            Clickable {
                id: profile

                anchors.fill: parent
                text: qsTr("View profile of %1").arg(view.call.name)
                onClicked: card.openBeside(profile)

                FocusRing {
                    around: parent.height / 2
                    visible: profile.visualFocus
                }
            }
        }

        Label {
            width: parent.width
            style: Label.Title1
            color: Theme.callInk
            horizontalAlignment: Text.AlignHCenter
            elide: Text.ElideRight
            text: view.call.name
        }

        FixedWidthNumber {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: view.call.duration !== "" && view.call.status === ""
            style: Label.Body
            color: view.sees ? Theme.callInk : Theme.callSecondary
            text: view.call.duration
        }

        Label {
            width: parent.width
            visible: text !== ""
            color: view.sees ? Theme.callInk : Theme.callSecondary
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            text: view.call.status
        }

        Label {
            width: parent.width
            visible: text !== "" && !view.call.ended
            style: Label.Callout
            color: Theme.callSecondary
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            maximumLineCount: 3
            elide: Text.ElideRight
            text: view.call.vyn?.caption ?? ""
        }
    }

    SelfView {
        anchors.right: parent.right
        anchors.rightMargin: 16
        anchors.bottom: parent.bottom
        // Above the texts and buttons.
        anchors.bottomMargin: Math.max(110, controls.height + 36)
        width: 116
        height: 78
        visible: view.call.camera !== null
        source: view.call.camera
        radius: 12

        Shadow {
            kind: Shadow.Picture
            radius: 12
        }
    }

    Column {
        id: controls

        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 24
        width: parent.width - 32
        spacing: 10

        Label {
            id: stalled

            width: parent.width
            visible: view.call.audioStalled
            style: Label.Callout
            color: Theme.callInk
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            text: qsTr("Microphone audio stopped. Check Call devices.")
        }

        Label {
            width: parent.width
            visible: text !== ""
            style: Label.Callout
            color: Theme.callInk
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            text: view.call.notice
        }

        CallControls {
            anchors.horizontalCenter: parent.horizontalCenter
            call: view.call
            onDone: view.done()
        }
    }

    // While a popover is open, a click outside only closes it.
    MouseArea {
        anchors.fill: parent
        visible: card.visible || devices.visible
        onPressed: {
            card.close();
            devices.close();
        }
    }

    RoundButton {
        id: deviceButton

        anchors.right: parent.right
        anchors.rightMargin: 12
        y: 12
        visible: !view.call.ended
        isOpen: devices.visible
        text: qsTr("Call devices")
        icon.name: "slider.horizontal.3"
        onClicked: devices.visible ? devices.close() : devices.openBeside(deviceButton)
        onVisibleChanged: visible || devices.close()

        background: Surface {
            material: Surface.Glass

            Rectangle {
                anchors.fill: parent
                radius: height / 2
                color: Theme.segmentChosen
                visible: deviceButton.isOpen
            }
        }
    }

    PopoverWindow {
        id: card

        title: view.call.name
        view: "ProfileSummary"
        contentWidth: 228
        inset: 22
        values: ({ store: view.store, subject: view.call.subject, offersMessage: false })
        onMade: item => item.load()
    }

    PopoverWindow {
        id: devices

        title: qsTr("Call devices")
        view: "CallDevices"
        contentWidth: 268
        inset: 16
        values: ({ call: view.call })
    }
}
