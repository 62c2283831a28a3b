import QtQuick
import Vyn

/// Photos that were sent together. They are shown as a fan with three visible photos, until a button expands
/// it.
Item {
    id: fan

    required property Conversation conversation
    required property ChatTheme theme
    /// Each has the fields of `MessagePhoto`. In the fan, it has the smaller size `inFront` or `behind`
    /// instead of `size`.
    required property var photos
    /// The index of the first photo among the message's attachments.
    required property int first
    required property bool expanded
    /// The index of the photo in front.
    required property int front
    /// The height of the photos in the fan, whichever one is in front.
    required property real foldedHeight
    required property bool own
    /// The maximum width.
    required property int widest
    /// The index of the attachment that the media viewer was showing when it closed, or -1. Set for a moment.
    property int returned: -1
    /// The list isn't being scrolled.
    property bool still: true

    signal toggled
    signal opened(chatMediaItem media)

    /// The space for the button, beside the first photo.
    readonly property int margin: 80
    readonly property int free: Math.max(widest - margin, margin)
    readonly property int breadth: Math.min(240, free - 20)
    readonly property real shrink: Math.min(1, free / 264)
    /// In a narrow fan, the photos are smaller, so that those behind the first one stay visible.
    readonly property real foldedShrink: Math.min(1, breadth / 240)
    readonly property real firstHeight: expanded ? photos[0].size.height * shrink : Math.round(foldedHeight * foldedShrink) + 20
    readonly property real unfoldedWidth: photos.reduce((width, photo) => Math.max(width, photo.size.width * shrink), photos[0].size.width * shrink + margin)
    /// The top of each photo in the expanded fan. The last value is where another photo would begin.
    readonly property var tops: {
        const tops = [0];
        for (const photo of photos)
            tops.push(tops[tops.length - 1] + photo.size.height * shrink + Theme.space12);
        return tops;
    }
    readonly property real unfoldedHeight: tops[photos.length] - Theme.space12
    /// The user has just pressed the button, so changes are animated.
    property bool moving: false

    width: expanded ? unfoldedWidth : breadth + 20 + margin
    height: expanded ? unfoldedHeight : firstHeight

    component Glide: NumberAnimation {
        duration: 320
        easing.type: Easing.OutCubic
    }

    VisibleRange {
        id: seen

        anchors.fill: parent
    }

    Repeater {
        model: fan.photos

        Loader {
            id: place

            required property var modelData
            required property int index
            /// The position in the fan, from front to back.
            readonly property int rank: fan.expanded ? index : (index - fan.front + fan.photos.length) % fan.photos.length
            readonly property size card: rank === 0 ? modelData.inFront : modelData.behind
            readonly property size folded: Qt.size(card.width * fan.foldedShrink, card.height * fan.foldedShrink)
            readonly property bool shown: fan.expanded || rank < 3
            /// The horizontal centre of the photo in the fan.
            readonly property real fanned: rank === 0 ? (fan.breadth - (fan.photos.length === 2 ? 32 : 0)) / 2 : rank === 1 ? fan.breadth - width / 2 : width / 2
            readonly property size size: fan.expanded ? Qt.size(modelData.size.width * fan.shrink, modelData.size.height * fan.shrink) : folded
            readonly property bool near: fan.tops[index + 1] > seen.start && fan.tops[index] < seen.end
            property real centerX: fan.expanded ? (fan.own ? fan.width - width / 2 : width / 2) : (fan.own ? fan.margin : 0) + 10 + fanned
            property real centerY: fan.expanded ? fan.tops[index] + height / 2 : fan.height / 2

            x: Math.round(centerX - width / 2)
            y: Math.round(centerY - height / 2)
            z: -rank
            visible: shown
            rotation: fan.expanded || rank === 0 ? 0 : rank === 1 ? 7 : -7
            width: size.width
            height: size.height
            active: shown && (!fan.expanded || near || modelData.attachment === fan.returned)

            Behavior on centerX {
                enabled: fan.moving
                Glide {}
            }

            Behavior on centerY {
                enabled: fan.moving
                Glide {}
            }

            Behavior on rotation {
                enabled: fan.moving
                Glide {}
            }

            sourceComponent: MessagePhoto {
                size: place.size
                conversation: fan.conversation
                name: place.modelData.name
                media: place.modelData.media
                file: place.modelData.file
                attachment: place.modelData.attachment
                returned: place.modelData.attachment === fan.returned
                still: fan.still
                text: qsTr("Open image %1 of %2").arg(place.index + 1).arg(fan.photos.length)
                onOpened: fan.opened(media)

                Shadow {
                    kind: Shadow.Photo
                    radius: Theme.cardRadius
                    visible: !fan.expanded
                }

                Rectangle {
                    anchors.fill: parent
                    anchors.margins: -1
                    visible: !fan.expanded
                    radius: Theme.cardRadius + 1
                    color: "transparent"
                    border.width: 3
                    border.color: Theme.photoEdge
                    antialiasing: true
                }
            }
        }
    }

    Timer {
        interval: 320
        running: fan.moving
        onTriggered: fan.moving = false
    }

    Button {
        x: fan.own ? (fan.expanded ? fan.width - fan.photos[0].size.width * fan.shrink - fan.margin : 0) : (fan.expanded ? fan.photos[0].size.width * fan.shrink : fan.width - fan.margin) + fan.margin - width
        y: Math.round((fan.firstHeight - height) / 2)
        width: implicitWidth - 12
        height: 26
        text: fan.expanded ? qsTr("Collapse") : qsTr("Expand %1").arg(fan.photos.length)

        onClicked: {
            fan.moving = !Theme.reducedMotion;
            fan.toggled();
        }

        TextBackground {
            theme: fan.theme
            radius: height / 2
        }
    }
}
