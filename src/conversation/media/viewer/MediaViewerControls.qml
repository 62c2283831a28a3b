import QtQuick
import Vyn

/// The viewer's controls: the title bar of its window or, in full screen, a bar over the picture.
Item {
    id: controls

    required property ChatMediaWindow viewer
    /// One of the viewer's `pages`.
    required property var page
    required property real zoom
    readonly property bool large: viewer.fullScreen
    readonly property bool video: page.video
    readonly property bool linked: viewer.original !== ""
    readonly property string position: qsTr("%1 of %2").arg(viewer.index + 1).arg(viewer.count)

    signal zoomWanted(real factor)

    implicitWidth: bar.implicitWidth + 2 * Theme.space12
    implicitHeight: large ? 60 : 36

    MessageAttachment {
        id: attachment

        conversation: controls.page.conversation
        media: controls.page.media
    }

    Shortcut {
        sequences: ["Ctrl++", "Ctrl+="]
        enabled: !controls.video && controls.zoom < 6
        onActivated: controls.zoomWanted(controls.zoom * 1.5)
    }

    Shortcut {
        sequence: "Ctrl+-"
        enabled: !controls.video && controls.zoom > 1
        onActivated: controls.zoomWanted(controls.zoom / 1.5)
    }

    Shortcut {
        sequence: "Ctrl+0"
        enabled: !controls.video
        onActivated: controls.zoomWanted(1)
    }

    component Line: Item {
        width: 1
        height: controls.large ? 40 : 24

        Rectangle {
            anchors.centerIn: parent
            width: 1
            height: controls.large ? 24 : 14
            color: controls.large ? Theme.mediaLine : Theme.separator
        }
    }

    component Control: ViewerControl {
        large: controls.large
    }

    component Navigation: Row {
        Control {
            icon.name: controls.large ? "arrow.left" : "chevron.left"
            icon.width: controls.large ? 21 : 15
            text: qsTr("Previous")
            enabled: controls.viewer.index > 0
            onClicked: controls.viewer.move(-1)
        }

        Line {
            visible: !controls.large
        }

        Control {
            icon.name: controls.large ? "arrow.right" : "chevron.right"
            icon.width: controls.large ? 21 : 15
            text: qsTr("Next")
            enabled: controls.viewer.index + 1 < controls.viewer.count
            onClicked: controls.viewer.move(1)
        }
    }

    component Magnification: Row {
        /// There is no space for the percentage.
        property bool narrow: false

        Control {
            icon.name: "minus.magnifyingglass"
            text: qsTr("Zoom out")
            enabled: controls.zoom > 1
            onClicked: controls.zoomWanted(controls.zoom / 1.5)
        }

        Control {
            id: fitting

            implicitWidth: parent.narrow ? 18 : Math.max(percent.implicitWidth, controls.large ? 50 : 38)
            icon.name: "arrow.down.right.and.arrow.up.left"
            text: qsTr("Fit image to window")
            contentItem.visible: parent.narrow
            onClicked: controls.zoomWanted(1)

            FixedWidthNumber {
                id: percent

                anchors.centerIn: parent
                visible: !fitting.parent.narrow
                style: controls.large ? Label.Body : Label.Footnote
                color: fitting.ink
                text: qsTr("%1%").arg(Math.round(controls.zoom * 100))
                Accessible.ignored: true
            }
        }

        Control {
            icon.name: "plus.magnifyingglass"
            text: qsTr("Zoom in")
            enabled: controls.zoom < 6
            onClicked: controls.zoomWanted(controls.zoom * 1.5)
        }
    }

    component Actions: Row {
        Control {
            icon.name: "bubble.left"
            text: qsTr("Show in Chat")
            onClicked: controls.viewer.showInChat()
        }

        Control {
            icon.name: VynIcon.download
            text: qsTr("Save As…")
            enabled: attachment.transfer === null
            onClicked: attachment.save()
        }
    }

    // The title bar. If it is narrow, its texts are hidden first.
    Item {
        id: strip

        readonly property real free: width - navigation.width - Theme.space4 - actions.width
            - (controls.video ? 26 : 26 + 38 + 26 + Theme.space6) - (controls.linked ? 26 : 0)
        readonly property real titled: Theme.space8 + kind.implicitWidth + Theme.space6 + place.implicitWidth
        readonly property bool showsKind: titled <= free
        readonly property bool showsPlace: Theme.space8 + place.implicitWidth <= free
        readonly property real titleWidth: showsKind ? titled : showsPlace ? Theme.space8 + place.implicitWidth : 0
        readonly property bool showsWords: pill.implicitWidth + Theme.space6 - 26 <= free - titleWidth

        anchors.fill: parent
        anchors.leftMargin: 78
        anchors.rightMargin: Theme.space8
        visible: !controls.large

        DragArea {
            anchors.fill: parent
            anchors.leftMargin: -78
            anchors.rightMargin: -Theme.space8
        }

        Rectangle {
            anchors.fill: navigation
            radius: height / 2
            color: Theme.chatOpen
        }

        Navigation {
            id: navigation

            anchors.verticalCenter: parent.verticalCenter
        }

        Row {
            anchors.left: navigation.right
            anchors.leftMargin: Theme.space8
            anchors.verticalCenter: parent.verticalCenter
            spacing: Theme.space6

            Label {
                id: kind

                visible: strip.showsKind
                style: Label.Callout
                font.weight: Font.DemiBold
                text: controls.video ? qsTr("Video") : qsTr("Photo")
            }

            FixedWidthNumber {
                id: place

                visible: strip.showsPlace
                color: strip.showsKind ? Theme.secondary : Theme.ink
                text: controls.position
            }
        }

        Row {
            anchors.right: parent.right
            anchors.verticalCenter: parent.verticalCenter

            Control {
                visible: controls.video
                icon.name: "arrow.up.left.and.arrow.down.right"
                text: qsTr("Enter Full Screen")
                onClicked: controls.viewer.toggleFullScreen()
            }

            Magnification {
                visible: !controls.video
                narrow: strip.free < 0
                rightPadding: Theme.space6
            }

            Actions {
                id: actions
            }

            Control {
                visible: controls.linked && !strip.showsWords
                icon.name: "arrow.up.forward.square"
                text: qsTr("Open original")
                onClicked: Qt.openUrlExternally(controls.viewer.original)
            }

            Item {
                width: pill.width + Theme.space6
                height: pill.height
                visible: controls.linked && strip.showsWords

                Clickable {
                    id: pill

                    x: Theme.space6
                    implicitWidth: Math.ceil(words.implicitWidth) + 2 * Theme.space12
                    implicitHeight: 24
                    opacity: down ? Theme.pressedOpacity : 1
                    text: qsTr("Open original")
                    onClicked: Qt.openUrlExternally(controls.viewer.original)

                    background: Rectangle {
                        radius: height / 2
                        color: pill.hovered ? Theme.buttonHover : Theme.chatOpen

                        FocusRing {
                            around: parent.radius
                            visible: pill.visualFocus
                        }
                    }

                    Label {
                        id: words

                        anchors.centerIn: parent
                        style: Label.Callout
                        font.weight: Font.Medium
                        text: qsTr("Open Original")
                        Accessible.ignored: true
                    }
                }
            }
        }
    }

    Rectangle {
        anchors.fill: parent
        visible: controls.large
        radius: Theme.space20
        color: Theme.mediaGlass
        border.width: 1
        border.color: Theme.mediaGlassEdge

        // Prevents clicks between the buttons from reaching the picture below.
        MouseArea {
            anchors.fill: parent
        }

        Row {
            id: bar

            anchors.centerIn: parent
            spacing: Theme.space4

            Navigation {}

            Line {}

            Magnification {
                visible: !controls.video
            }

            Line {
                visible: !controls.video
            }

            Actions {}

            Control {
                visible: controls.linked
                icon.name: "arrow.up.forward.square"
                text: qsTr("Open original")
                onClicked: Qt.openUrlExternally(controls.viewer.original)
            }

            Line {}

            Control {
                icon.name: "arrow.down.right.and.arrow.up.left"
                text: qsTr("Exit Full Screen")
                onClicked: controls.viewer.toggleFullScreen()
            }

            Control {
                icon.name: "xmark.circle"
                text: qsTr("Close")
                onClicked: controls.viewer.close()
            }
        }
    }
}
