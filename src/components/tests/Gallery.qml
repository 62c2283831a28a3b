import QtQuick
import Vyn

/// Shows every control in every state, in the same places as on the drawing of the design.
Rectangle {
    id: gallery

    required property bool dark

    width: 1040
    height: 820
    color: Theme.panel
    // Popups can't open before there is a window.
    Window.onWindowChanged: Qt.callLater(() => [menu, popover, tooltip, confirmation].forEach(popup => popup.open()))
    Component.onCompleted: {
        Theme.mode = dark ? Theme.Dark : Theme.Light;
        Theme.reducedMotion = true;
    }

    component Heading: Label {
        x: 40
        style: Label.Caption
        font.weight: Font.DemiBold
        color: Theme.secondary
    }

    component Line: Row {
        x: 40
        spacing: 10
    }

    Heading {
        y: 36
        text: "Buttons"
    }

    Line {
        y: 62

        Button {
            text: "Save"
            kind: Button.Main
        }

        Button {
            text: "Allow"
            kind: Button.Accent
        }

        Button {
            text: "Cancel"
        }

        Button {
            text: "New chat"
            icon.name: "message"
        }
    }

    Line {
        y: 106

        Button {
            objectName: "hovered"
            text: "Hover"
        }

        Button {
            text: "Pressed"
            down: true
        }

        Button {
            text: "Disabled"
            enabled: false
        }

        Button {
            objectName: "focused"
            text: "Key focus"
        }

        Button {
            text: "Busy"
            busy: true
        }
    }

    Line {
        y: 156

        RoundButton {
            text: "Close"
            icon.name: "xmark"
            icon.width: 15
        }

        RoundButton {
            text: "More"
            icon.name: "ellipsis"
        }

        RoundButton {
            text: "New"
            icon.name: "plus"
        }
    }

    Button {
        x: 196
        y: 158
        text: "Delete"
        kind: Button.Destructive
    }

    LinkButton {
        x: 282
        y: 166
        text: "Link button"
    }

    Heading {
        y: 226
        text: "Fields"
    }

    TextField {
        x: 40
        y: 252
        placeholderText: "Name"
    }

    TextField {
        objectName: "edited"
        x: 230
        y: 252
        text: "Elis Mor"
    }

    TextField {
        x: 40
        y: 302
        text: "elis@moreau"
        error: "Enter a full email address."
    }

    TextField {
        x: 230
        y: 302
        text: "Not editable"
        enabled: false
    }

    Heading {
        y: 394
        text: "Choices"
    }

    SegmentedControl {
        x: 40
        y: 420
        width: 256
        titles: ["All", "Unread", "Groups"]
        currentIndex: 1
    }

    Switch {
        x: 40
        y: 467
        text: "On"
        checked: true
    }

    Switch {
        x: 100
        y: 467
        text: "Off"
    }

    Switch {
        x: 160
        y: 467
        text: "Neither"
        checked: true
        enabled: false
    }

    PopupButton {
        x: 220
        y: 464
        titles: ["Automatic", "Light", "Dark"]
    }

    RadioButton {
        x: 362
        y: 468
        checked: true
    }

    RadioButton {
        x: 404
        y: 468
    }

    Heading {
        y: 526
        text: "Status"
    }

    CountBadge {
        x: 40
        y: 553
        count: 12
    }

    Dot {
        x: 82
        y: 557.5
        width: 9
        height: 9
    }

    Dot {
        x: 109
        y: 558
        color: Theme.tertiary
    }

    Dot {
        x: 135
        y: 558
        color: Theme.online
    }

    ProgressBar {
        x: 161
        y: 560
        value: 0.613
    }

    Label {
        x: 329
        y: 553
        style: Label.Callout
        font.weight: Font.Medium
        color: Theme.orange
        text: "Draft"
    }

    Heading {
        y: 604
        text: "Text"
    }

    Label {
        x: 40
        y: 630
        style: Label.Display
        text: "Display"
    }

    Label {
        x: 152
        y: 636
        style: Label.Title2
        text: "Title"
    }

    Label {
        x: 210
        y: 642
        style: Label.Headline
        text: "Headline"
    }

    Label {
        x: 286
        y: 642
        text: "Body"
    }

    Label {
        x: 333
        y: 642
        style: Label.Callout
        color: Theme.secondary
        text: "Callout"
    }

    Label {
        x: 392
        y: 644
        style: Label.Caption
        color: Theme.secondary
        text: "Caption"
    }

    Menu {
        id: menu

        x: 470
        y: 48
        modal: false

        MenuItem {
            text: "Reply"
            icon.name: "arrowshape.turn.up.left"
            shortcutText: "Ctrl R"
        }

        MenuItem {
            text: "Copy"
            icon.name: "doc.on.doc"
            shortcutText: "Ctrl C"
        }

        Menu {
            title: "Remind me"
            iconName: "clock"
        }

        MenuItem {
            text: "Edit photo"
            icon.name: "crop"
            enabled: false
        }

        MenuSeparator {}

        MenuItem {
            text: "Delete"
            icon.name: "trash"
            destructive: true
        }
    }

    Popover {
        id: popover

        x: 760
        y: 48
        width: 232
        arrow: Qt.point(30, 0)
        modal: false

        Column {
            width: 196
            spacing: 12

            InitialsAvatar {
                anchors.horizontalCenter: parent.horizontalCenter
                text: "Inês Duarte"
                size: 56
            }

            Label {
                anchors.horizontalCenter: parent.horizontalCenter
                style: Label.Title3
                text: "Inês Duarte"
            }

            Button {
                anchors.horizontalCenter: parent.horizontalCenter
                text: "Message"
                icon.name: "bubble.left"
            }
        }
    }

    Item {
        id: tipped

        x: 820
        y: 258
        width: 20

        TooltipBubble {
            id: tooltip

            text: "Search in chat (Ctrl F)"
        }
    }

    Rectangle {
        x: 470
        y: 392
        width: 522
        height: 284
        radius: Theme.sheetRadius
        color: Theme.scrim
    }

    Confirmation {
        id: confirmation

        parent: gallery
        x: 532
        y: 432
        modal: false
        title: "Clear the history with Atlas?"
        text: "This removes every message here for you. You cannot undo it."
        action: "Clear History"
        destructive: true
    }

    Line {
        y: 730

        SearchField {
            width: 196
            scope: "Chats"
        }

        SearchField {
            width: 196
            scope: "Settings"
            compact: true
        }

        TextField {
            width: 200
            capsule: true
            iconName: "envelope"
            text: "elis@moreau.studio"
        }

        TextArea {
            width: 120
            text: "One\ntwo\nthree\nfour"
            maximumLines: 3
        }

        InitialsAvatar {
            text: "Hana Ito"
        }

        InitialsAvatar {
            text: "Oskar"
        }

        Spinner {}

        RoundButton {
            text: "Share"
            glass: false
            icon.name: "square.and.arrow.up"
        }
    }
}
