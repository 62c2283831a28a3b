import QtQuick
import Vyn

/// A bar that shows how the storage is divided between its parts.
Item {
    id: bar

    required property var parts

    implicitHeight: 9

    Rectangle {
        anchors.fill: parent
        radius: height / 2
        color: Theme.quaternary
    }

    // Qt Quick can't clip to rounded corners. So the first and the last part are rounded, and a straight
    // rectangle covers their inner corners.
    Repeater {
        model: bar.parts.length

        Item {
            id: part

            required property int index
            readonly property var before: bar.parts.slice(0, index)
            readonly property real start: before.reduce((sum, part) => sum + part.share, 0) * bar.width
            readonly property real end: start + bar.parts[index].share * bar.width

            x: Math.round(start)
            width: Math.round(end) - x
            height: bar.height
            visible: width > 0

            Rectangle {
                readonly property bool first: part.x === 0
                readonly property bool last: part.x + part.width >= Math.floor(bar.width)

                width: parent.width
                height: parent.height
                radius: first || last ? height / 2 : 0
                color: VynCategoryColor.storage[part.index]

                Rectangle {
                    x: parent.first ? parent.radius : 0
                    width: parent.width - (parent.first ? parent.radius : 0) - (parent.last ? parent.radius : 0)
                    height: parent.height
                    visible: width > 0
                    color: parent.color
                }
            }
        }
    }
}
