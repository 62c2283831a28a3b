import QtQuick
import Vyn

/// The row that is shown while others are typing.
Item {
    id: typing

    required property TranscriptRow row
    required property ChatTheme theme
    /// The names of those who are typing in a group; otherwise empty.
    required property string names
    /// The text for screen readers.
    required property string summary

    implicitHeight: 48
    Accessible.role: Accessible.ListItem
    Accessible.name: summary

    Item {
        id: plate

        // Leave space for avatars.
        x: typing.theme.avatars ? 38 : 0
        y: 12
        width: 52
        height: 30

        Dot {
            y: 23
            width: 8
            height: 8
            color: typing.theme.received
        }

        Dot {
            x: -5
            y: 32
            width: 4
            height: 4
            color: typing.theme.received
        }

        Rectangle {
            anchors.fill: parent
            radius: height / 2
            color: typing.theme.received
        }

        Repeater {
            model: 3

            Dot {
                id: dot

                required property int index
                readonly property int lead: 160 * index

                x: 13 + 10 * index
                y: 12
                width: 6
                height: 6
                color: Theme.secondary
                opacity: Theme.reducedMotion ? 0.65 : 0.4

                SequentialAnimation on opacity {
                    loops: Animation.Infinite
                    running: typing.visible && !Theme.reducedMotion

                    PauseAnimation {
                        duration: dot.lead
                    }

                    NumberAnimation {
                        to: 1
                        duration: 360
                        easing.type: Easing.InOutQuad
                    }

                    NumberAnimation {
                        to: 0.4
                        duration: 360
                        easing.type: Easing.InOutQuad
                    }

                    PauseAnimation {
                        duration: 480 - dot.lead
                    }
                }
            }
        }
    }

    ChatCaption {
        anchors.left: plate.right
        anchors.leftMargin: Theme.space8
        anchors.verticalCenter: plate.verticalCenter
        width: Math.min(implicitWidth, typing.width - x)
        visible: text !== ""
        theme: typing.theme
        elide: Text.ElideRight
        text: typing.names
        Accessible.ignored: true
    }
}
