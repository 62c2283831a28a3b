import QtQuick
import Vyn

/// Shows the components of pages: a panel with cards, settings, dates, and lists of people.
Rectangle {
    id: gallery

    required property bool dark
    required property RowModelBase people
    required property RowModelBase chosen
    property string toggledKey
    property bool muted: false
    property int tint: 0
    property date due: new Date(2026, 10, 18, 12, 34)

    width: 1640
    height: 900
    color: Theme.panel
    // Popups can't open before there is a window.
    Window.onWindowChanged: Qt.callLater(() => card.openBeside(face))
    Component.onCompleted: {
        Theme.mode = dark ? Theme.Dark : Theme.Light;
        Theme.reducedMotion = true;
    }

    DetailPush {
        id: pane

        objectName: "pane"
        width: 310
        height: parent.height

        DetailHeader {
            DetailClose {}

            endControls: RoundButton {
                text: "More"
                icon.name: "ellipsis"
            }
        }

        PageColumn {
            y: 52
            height: parent.height - y

            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: 8

                Button {
                    icon.name: "person.badge.plus"
                    text: "Add members"
                }

                Button {
                    kind: Button.Glass
                    icon.name: "bubble.left"
                    text: "Message"
                }
            }

            DetailCard {
                DetailAction {
                    objectName: "members"
                    text: "Members"
                    icon.name: "person.2"
                    next: true
                    onClicked: pane.page = members
                }
            }

            DetailCard {
                DetailAction {
                    text: "Pinned messages"
                    icon.name: "pin"
                    next: true
                }

                DetailAction {
                    text: "Not to be seen"
                    visible: false
                }

                DetailAction {
                    text: "Search history"
                    icon.name: "magnifyingglass"
                }
            }

            DetailCard {
                SettingsRow {
                    title: "Mute notifications"

                    Switch {
                        objectName: "mute"
                        checked: gallery.muted
                        onToggled: gallery.muted = !checked
                    }
                }

                SettingsRow {
                    title: "Pin chat"

                    Switch {
                        checked: true
                    }
                }
            }

            DetailCard {
                DetailRow {
                    title: "Email"
                    value: "elis@moreau.studio"
                }

                DetailAction {
                    text: "Phone"
                    value: "+1 (415) 555-0123"
                    next: true
                }

                DetailAction {
                    text: "Bio"
                    valueLines: 2
                    value: "Type and book design in Lisbon. I draw letters, set long texts and answer post by hand."
                    next: true
                }

                DetailAction {
                    text: "Remove Phone"
                    icon.name: "phone.down"
                    destructive: true
                }
            }
        }
    }

    Component {
        id: members

        DetailPage {
            title: "Members"
            floating: true
            onBack: pane.page = null

            PageColumn {
                DetailCard {
                    DetailRow {
                        title: "Elis Moreau"
                        value: "Owner"
                    }
                }
            }
        }
    }

    Rectangle {
        x: 310
        width: 510
        height: parent.height
        color: Theme.content

        PageColumn {
            inset: Theme.pageMargin
            spacing: Theme.groupGap
            topPadding: Theme.space32

            SettingsGroup {
                title: "Chat theme"

                SettingsRow {
                    title: "Message color"

                    PopupButton {
                        objectName: "color"
                        titles: ["Blue", "Green"]
                        currentIndex: gallery.tint
                        onActivated: index => gallery.tint = index
                    }
                }

                SettingsRow {
                    title: "Show avatars in DMs"
                    detail: "Groups always show avatars."

                    Switch {
                        checked: true
                    }
                }

                SettingsRow {
                    title: "A setting with a long title that doesn't fit beside its control in one line"
                    detail: "And an explanation that wraps before the control, which stays centred on the row."

                    Button {
                        text: "Change…"
                    }
                }

                SettingsRow {
                    title: "Mention everyone"
                    enabled: false

                    PopupButton {
                        titles: ["Admins only"]
                    }
                }
            }

            SettingsGroup {
                title: "Dates"

                SettingsRow {
                    title: "From"

                    DateField {
                        compact: true
                        showsTime: false
                        value: gallery.due
                        onEdited: value => gallery.due = value
                    }
                }

                SettingsRow {
                    title: "Daily"

                    DateField {
                        compact: true
                        showsDate: false
                        value: gallery.due
                        onEdited: value => gallery.due = value
                    }
                }
            }

            DateField {
                objectName: "date"
                text: "Custom"
                value: gallery.due
                onEdited: value => gallery.due = value
            }

            SegmentedControl {
                width: parent.width
                titles: ["All", "Text", "Photos", "Videos", "Voice", "Files"]
            }

            SegmentedControl {
                width: 324
                titles: ["Connected", "Requests received", "Add", "Blocked"]
                currentIndex: 1
            }

            Slider {
                text: "Zoom"
                value: 0.36
            }
        }
    }

    Rectangle {
        x: 836
        y: 16
        width: 428
        height: 500
        radius: Theme.sheetRadius
        color: Theme.popover

        PeoplePicker {
            objectName: "picker"
            x: 22
            y: 18
            width: 384
            height: 464
            people: gallery.people
            scope: "Search contacts"
            onToggled: key => gallery.toggledKey = key

            PeopleChips {
                people: gallery.chosen
                onRemoved: key => gallery.toggledKey = key
            }

            TextField {
                width: parent.width
                placeholderText: "Group name (optional)"
            }
        }
    }

    PeoplePicker {
        x: 1160
        y: 540
        width: 240
        height: 340
        mark: PeopleList.Box
        people: gallery.people
        scope: "Search chats"
    }

    MonthGrid {
        x: 800 + 36
        y: 560
        objectName: "month"
        month: gallery.due
        chosen: gallery.due
        marked: [new Date(2026, 10, 3), new Date(2026, 10, 4), new Date(2026, 10, 12)]
        last: new Date(2026, 10, 24)
        width: 210
    }

    ProfileAvatar {
        id: face

        x: 1276
        y: 140
        size: 38
        name: "Atlas"
        showsVynBadge: true
        surface: Theme.panel
    }

    Popover {
        id: card

        modal: false
        focus: false
        padding: 22

        ProfileCard {
            creator: "Elis Moreau"
            bio: "Finds trains, holds seats."
            canMessage: true

            ProfileIdentity {
                width: parent.width
                name: "Atlas"
                username: "atlas.travel"
                showsVynBadge: true
                surface: Theme.popover
            }
        }
    }
}
