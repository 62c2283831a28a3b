import QtQuick
import QtQuick.Templates as T
import Vyn

/// A few choices side by side, one of which holds. The arrow keys move between them.
T.Control {
    id: control

    property var titles: []
    property int currentIndex: 0

    /// The user chose another part.
    signal activated(int index)

    function choose(index: int) {
        if (index === currentIndex || index < 0 || index >= titles.length)
            return;
        currentIndex = index;
        activated(index);
    }

    implicitWidth: parts.widest * titles.length + 4
    implicitHeight: 32
    padding: 2
    focusPolicy: Qt.TabFocus
    opacity: enabled ? 1 : Theme.disabledOpacity
    Accessible.role: Accessible.PageTabList
    Keys.onLeftPressed: choose(currentIndex + (mirrored ? 1 : -1))
    Keys.onRightPressed: choose(currentIndex + (mirrored ? -1 : 1))

    background: Rectangle {
        radius: Theme.fieldRadius
        color: Theme.segmentTrack

        FocusRing {
            around: parent.radius
            visible: control.visualFocus
        }
    }

    contentItem: Item {
        Rectangle {
            property real place: control.mirrored ? control.titles.length - 1 - control.currentIndex : control.currentIndex

            x: width * place
            width: parts.width / Math.max(control.titles.length, 1)
            height: parent.height
            radius: Theme.popupButtonRadius
            color: Theme.segmentChosen
            visible: control.titles.length > 0

            Shadow {
                kind: Shadow.Knob
                radius: parent.radius
                color: Theme.segmentShadow
            }

            Behavior on place {
                NumberAnimation {
                    duration: Theme.switchTime
                    easing.type: Easing.InOutQuad
                }
            }
        }

        Row {
            id: parts

            readonly property real widest: {
                let widest = 0;
                for (let i = 0; i < children.length; ++i)
                    widest = Math.max(widest, children[i].implicitWidth);
                return widest;
            }

            anchors.fill: parent

            Repeater {
                model: control.titles

                T.AbstractButton {
                    id: part

                    required property int index
                    required property string modelData

                    width: parts.width / control.titles.length
                    height: parts.height
                    implicitWidth: title.implicitWidth + 30
                    focusPolicy: Qt.NoFocus
                    text: modelData
                    checked: index === control.currentIndex
                    Accessible.role: Accessible.PageTab
                    onClicked: control.choose(index)

                    contentItem: Label {
                        id: title

                        style: Label.Callout
                        font.weight: part.checked ? Font.Medium : Font.Normal
                        color: part.checked ? Theme.ink : Theme.secondary
                        horizontalAlignment: Text.AlignHCenter
                        verticalAlignment: Text.AlignVCenter
                        elide: Text.ElideRight
                        text: part.text
                    }
                }
            }
        }
    }
}
