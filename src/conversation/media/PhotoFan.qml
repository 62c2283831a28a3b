import QtQuick
import Vyn

/// Photos that were sent together. They lie in a fan, of which the first three are seen, until a button unfolds
/// it.
Item {
    id: fan

    required property Conversation room
    required property ChatTheme theme
    /// Each with the fields of `MessagePhoto`. Folded it is smaller than its `size`: `inFront` or `behind`.
    required property var photos
    /// The place of the first one among the message's attachments.
    required property int first
    required property bool expanded
    /// Which one lies on top of the others.
    required property int front
    /// The photos' height in the fan, whichever lies in front.
    required property real foldedHeight
    required property bool own
    /// The most that it may be wide.
    required property int widest
    /// The place among the attachments of the photo that the viewer was just closed on; -1 for none.
    property int returned: -1
    /// The list does not move.
    property bool still: true

    signal toggled
    signal opened(var media)

    /// Beside the first photo, for the button.
    readonly property int margin: 80
    readonly property int free: Math.max(widest - margin, margin)
    readonly property int breadth: Math.min(240, free - 20)
    readonly property real shrink: Math.min(1, free / 264)
    /// Where the fan is narrow, its cards are small enough to show those behind the first.
    readonly property real foldedShrink: Math.min(1, breadth / 240)
    readonly property real firstHeight: expanded ? photos[0].size.height * shrink : Math.round(foldedHeight * foldedShrink) + 20
    readonly property real unfoldedWidth: photos.reduce((width, photo) => Math.max(width, photo.size.width * shrink), photos[0].size.width * shrink + margin)
    /// Where each of them begins when it is unfolded, and where one more would.
    readonly property var tops: {
        const tops = [0];
        for (const photo of photos)
            tops.push(tops[tops.length - 1] + photo.size.height * shrink + Theme.space12);
        return tops;
    }
    readonly property real unfoldedHeight: tops[photos.length] - Theme.space12
    /// The user has just pressed the button.
    property bool moving: false

    width: expanded ? unfoldedWidth : breadth + 20 + margin
    height: expanded ? unfoldedHeight : firstHeight

    component Glide: NumberAnimation {
        duration: 320
        easing.type: Easing.OutCubic
    }

    SeenSpan {
        id: seen

        anchors.fill: parent
    }

    Repeater {
        model: fan.photos

        Loader {
            id: place

            required property var modelData
            required property int index
            /// From the top of the fan on.
            readonly property int rank: fan.expanded ? index : (index - fan.front + fan.photos.length) % fan.photos.length
            readonly property size card: rank === 0 ? modelData.inFront : modelData.behind
            readonly property size folded: Qt.size(card.width * fan.foldedShrink, card.height * fan.foldedShrink)
            readonly property bool shown: fan.expanded || rank < 3
            /// From the left edge of what the fan has beside the button.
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
                room: fan.room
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

        TextPlate {
            theme: fan.theme
            radius: height / 2
        }
    }
}
