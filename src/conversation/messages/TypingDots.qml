import QtQuick
import Vyn

/// Somebody is writing.
Item {
    id: typing

    required property TranscriptRow row
    /// Of the bubble.
    required property color color
    /// Room for pictures of people.
    required property int inset
    /// Who, where that isn't plain.
    required property string names
    /// What a screen reader says.
    required property string summary

    implicitHeight: 48
    Accessible.role: Accessible.ListItem
    Accessible.name: summary

    Item {
        id: plate

        x: typing.inset
        y: 12
        width: 52
        height: 30

        Dot {
            y: 23
            width: 8
            height: 8
            color: typing.color
        }

        Dot {
            x: -5
            y: 32
            width: 4
            height: 4
            color: typing.color
        }

        Rectangle {
            anchors.fill: parent
            radius: height / 2
            color: typing.color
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

    Label {
        anchors.left: plate.right
        anchors.leftMargin: Theme.space8
        anchors.right: parent.right
        anchors.verticalCenter: plate.verticalCenter
        style: Label.Caption
        color: Theme.secondary
        elide: Text.ElideRight
        text: typing.names
        Accessible.ignored: true
    }
}
