import QtQuick
import Vyn

/// The card of one or more places, of which one is visible at a time.
Item {
    id: element

    required property MessageContent content
    required property var places
    required property int first
    property int page: first
    readonly property var place: places[page] ?? places[0]
    readonly property bool several: places.length > 1

    width: Math.min(320, content.widest)
    height: card.height + (several ? pager.height + Theme.space4 : 0)
    // The view is reused for another message.
    onPlacesChanged: page = first

    component Turn: RoundButton {
        required property int pages
        required property Item other

        size: 24
        glass: false
        icon.width: 13
        icon.color: Theme.secondary
        onClicked: {
            const ring = visualFocus;
            element.page += pages;
            // This button is disabled at the last page, and loses the focus.
            if (ring && !enabled)
                other.forceActiveFocus(Qt.TabFocusReason);
        }
    }

    MessageCardButton {
        id: card

        width: parent.width
        height: words.y + words.height
        text: element.place.title
        Accessible.description: element.place.subtitle
        Tooltip.text: element.place.link.toString()
        onClicked: element.content.wanted("LinkPage", { link: element.place.link })

        CardArtwork {
            id: artwork

            width: parent.width
            // With a height of 0, no map is loaded.
            height: element.place.mapped ? implicitHeight : 0
            visible: element.place.mapped
            symbol: "map"
            ratio: 2.15
            loaded: map.loaded

            MapPicture {
                id: map

                anchors.fill: parent
                radius: Theme.fileCardRadius
                latitude: element.place.latitude ?? 0
                longitude: element.place.longitude ?? 0
                dark: Theme.dark
            }

            // The icon of the pin has a hole in its disc, which this fills.
            Rectangle {
                x: (parent.width - width) / 2
                y: (parent.height - height) / 2 - 12
                width: 22
                height: 22
                radius: 11
                color: "#FFFFFF"

                Shadow {
                    kind: Shadow.Knob
                    radius: parent.radius
                }

                Icon {
                    anchors.centerIn: parent
                    size: 28
                    name: "mappin.circle.fill"
                    color: Theme.mapPin
                }
            }
        }

        // As high as the longest text, so that the buttons below stay under the mouse while turning the
        // pages.
        Item {
            id: words

            y: artwork.height
            width: parent.width
            height: childrenRect.height

            Repeater {
                model: element.places

                PlaceLinkPreviewSegmentView {
                    required property int index
                    required property var modelData

                    width: words.width
                    visible: index === element.page
                    title: modelData.title
                    subtitle: modelData.subtitle
                    source: qsTr("Apple Maps")
                    rating: modelData.rating ?? ""
                    category: modelData.category ?? ""
                    price: modelData.price ?? ""
                }
            }
        }
    }

    Row {
        id: pager

        anchors.top: card.bottom
        anchors.topMargin: Theme.space4
        anchors.horizontalCenter: parent.horizontalCenter
        visible: element.several
        spacing: Theme.space4

        Turn {
            id: previous

            pages: -1
            other: next
            enabled: element.page > 0
            text: qsTr("Previous")
            icon.name: "chevron.left"
        }

        FixedWidthNumber {
            anchors.verticalCenter: parent.verticalCenter
            style: Label.Caption
            color: Theme.secondary
            text: qsTr("%1 / %2").arg(element.page + 1).arg(element.places.length)
        }

        Turn {
            id: next

            pages: 1
            other: previous
            enabled: element.page < element.places.length - 1
            text: qsTr("Next")
            icon.name: "chevron.right"
        }
    }
}
