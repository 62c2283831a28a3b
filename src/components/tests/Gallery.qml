import QtQuick
import Vyn

/// Every control in every state, each at its place on the sheet that the look was drawn on.
Rectangle {
    id: gallery

    required property bool dark

    width: 1040
    height: 720
    color: Theme.panel
    Component.onCompleted: Theme.mode = dark ? Theme.Dark : Theme.Light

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

    CheckBox {
        x: 555
        y: 542
        text: "Keep files in the library"
        checked: true
    }

    Card {
        x: 470
        y: 50
        width: 235

        SearchField {
            width: parent.width
            scope: "Chats"
        }

        TextField {
            width: parent.width
            capsule: true
            iconName: "envelope"
            text: "elis@moreau.studio"
        }

        Separator {
            width: parent.width
        }

        Row {
            spacing: 8

            InitialsAvatar {
                text: "Hana Ito"
            }

            InitialsAvatar {
                text: "Oskar"
            }

            TextArea {
                width: 80
                text: "One\ntwo\nthree\nfour"
                maximumLines: 3
            }

            Spinner {}

            RoundButton {
                text: "Save"
                glass: false
                icon.name: "square.and.arrow.up"
            }
        }
    }
}
