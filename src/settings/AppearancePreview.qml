import QtQuick
import Vyn

/// A small picture of the program in one of its themes. The system's theme shows both, side by side.
Item {
    id: preview

    required property int mode
    required property bool green

    implicitHeight: 92
    Accessible.ignored: true

    Drawing {
        anchors.fill: parent
        look: preview.mode === AppAppearance.Dark ? Theme.miniatures[1] : Theme.miniatures[0]
    }

    Item {
        x: Math.round(parent.width / 2)
        width: parent.width - x
        height: parent.height
        visible: preview.mode === AppAppearance.System
        clip: true

        Drawing {
            x: -parent.x
            width: preview.width
            height: preview.height
            look: Theme.miniatures[1]
        }
    }

    component Bar: Rectangle {
        radius: height / 2
    }

    component Drawing: Rectangle {
        id: drawing

        required property var look

        radius: Theme.fieldRadius
        color: look.content

        Item {
            width: 48
            height: parent.height
            clip: true

            Rectangle {
                width: parent.width + radius
                height: parent.height
                radius: drawing.radius
                color: drawing.look.sidebar
            }
        }

        Row {
            x: 9
            y: 9
            spacing: 3

            Repeater {
                model: Theme.miniatureButtons

                Bar {
                    required property color modelData

                    width: 5
                    height: 5
                    color: modelData
                }
            }
        }

        Column {
            x: 9
            y: 24
            spacing: 10

            Repeater {
                model: 3

                Row {
                    spacing: 4

                    Bar {
                        width: 8
                        height: 8
                        color: drawing.look.row
                    }

                    Bar {
                        anchors.verticalCenter: parent.verticalCenter
                        width: 18
                        height: 4
                        color: drawing.look.row
                    }
                }
            }
        }

        Separator {
            x: 48
            height: parent.height
            upright: true
            color: drawing.look.line
        }

        Item {
            x: 59
            y: 20
            width: parent.width - x - 10

            Bar {
                width: parent.width - 18
                height: 12
                color: drawing.look.received
            }

            Bar {
                x: 26
                y: 20
                width: parent.width - x
                height: 12
                color: preview.green ? drawing.look.green : Theme.bubbleBlue
            }

            Bar {
                y: 40
                width: parent.width - 32
                height: 12
                color: drawing.look.received
            }
        }
    }
}
