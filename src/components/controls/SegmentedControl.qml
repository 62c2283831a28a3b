import QtQuick
import QtQuick.Templates as T
import Vyn

/// Several options side by side, one of which is selected. The arrow keys select another one. All segments
/// have the same width if their titles fit; otherwise, they are as wide as their titles.
T.Control {
    id: control

    property var titles: []
    /// Shown instead of the titles, which become tooltips.
    property var icons: []
    /// Longer descriptions, shown as tooltips and used by screen readers.
    property var hints: []
    property int currentIndex: 0

    /// Emitted when the person selects another segment. The control doesn't change `currentIndex` itself.
    signal activated(int index)

    function choose(index: int) {
        if (index !== currentIndex && index >= 0 && index < titles.length)
            activated(index);
    }

    implicitWidth: parts.widest * titles.length + 4
    implicitHeight: 32
    padding: 2
    focusPolicy: Qt.TabFocus
    opacity: enabled ? 1 : Theme.disabledOpacity
    Accessible.ignored: true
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
            // While the highlight moves, this is a position between two segments.
            property real place: control.currentIndex
            readonly property Item from: repeater.count > 0 ? repeater.itemAt(Math.max(Math.floor(place), 0)) : null
            readonly property Item to: repeater.count > 0 ? repeater.itemAt(Math.max(Math.ceil(place), 0)) : null
            readonly property real way: place - Math.floor(place)

            x: from && to ? from.x + (to.x - from.x) * way : 0
            width: from && to ? from.width + (to.width - from.width) * way : 0
            height: parent.height
            radius: Theme.popupButtonRadius
            color: Theme.segmentChosen
            visible: width > 0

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

            /// The width that each segment needs for its title.
            readonly property var widths: {
                const widths = [];
                for (let index = 0; index < repeater.count; ++index)
                    widths.push(repeater.itemAt(index)?.implicitWidth ?? 0);
                return widths;
            }
            readonly property real widest: Math.max(0, ...widths)
            readonly property real equal: width / Math.max(widths.length, 1)
            readonly property bool alike: widest - 22 <= equal
            /// The width that is left for each segment beyond its title, or negative if there isn't enough.
            readonly property real rest: equal - widths.reduce((sum, width) => sum + width, 0) / Math.max(widths.length, 1)

            anchors.fill: parent
            Accessible.role: Accessible.PageTabList
            Accessible.name: control.Accessible.name

            Repeater {
                id: repeater

                model: control.titles

                T.AbstractButton {
                    id: part

                    required property int index
                    required property string modelData

                    width: parts.alike ? parts.equal : Math.max(implicitWidth + parts.rest, 0)
                    height: parts.height
                    implicitWidth: symbol.name !== "" ? 44 : title.implicitWidth + 30
                    focusPolicy: Qt.NoFocus
                    text: modelData
                    checked: index === control.currentIndex
                    Accessible.ignored: true
                    Tooltip.text: control.hints[index] ?? (symbol.name !== "" ? text : "")
                    onClicked: control.choose(index)

                    // Qt 6.4 always reports a button's own role to screen readers. This item has the role of
                    // a tab.
                    Item {
                        readonly property bool reached: control.activeFocus && part.checked

                        anchors.fill: parent
                        onReachedChanged: reached && ScreenReader.follow(this)
                        Accessible.role: Accessible.PageTab
                        Accessible.name: SpokenText.of(control.hints[part.index] || part.text)
                        Accessible.selectable: true
                        Accessible.selected: part.checked
                        Accessible.focusable: true
                        Accessible.focused: reached
                        Accessible.onPressAction: control.choose(part.index)
                    }

                    Icon {
                        id: symbol

                        anchors.centerIn: parent
                        visible: name !== ""
                        name: control.icons[part.index] ?? ""
                        color: title.color
                    }

                    contentItem: Label {
                        id: title

                        style: Label.Callout
                        font.weight: part.checked ? Font.Medium : Font.Normal
                        color: part.checked ? Theme.ink : Theme.secondary
                        horizontalAlignment: Text.AlignHCenter
                        verticalAlignment: Text.AlignVCenter
                        elide: Text.ElideRight
                        text: symbol.name !== "" ? "" : part.text
                    }
                }
            }
        }
    }
}
