import QtQuick
import Vyn

/// A row of a `PeoplePicker`. To show another picture or a note at its end, for example for chats, set a
/// delegate of this type.
ChoiceControl {
    id: row

    required property int index
    required property string key
    required property string name
    required property string subtitle
    required property string picture
    required property bool showsVynBadge
    required checked
    required property bool available
    required property string reason
    /// A few words at the end of the row.
    property string note
    readonly property int mark: list?.mark ?? PeopleList.Ring
    readonly property bool boxed: mark === PeopleList.Box
    readonly property bool ringed: mark === PeopleList.Ring
    readonly property PeopleList list: ListView.view?.parent as PeopleList
    readonly property bool reached: index === list?.reached
    /// See `ListRow`.
    readonly property bool present: index === list?.current
    readonly property real pictureSize: ringed ? 32 : 28
    property Component avatar: ProfileAvatar {
        size: row.pictureSize
        name: row.name
        url: row.picture
        showsVynBadge: row.showsVynBadge
        surface: Theme.popover
    }

    width: list?.width ?? implicitWidth
    implicitWidth: 300
    implicitHeight: boxed ? 38 : ringed ? 44 : 42
    padding: Theme.space10
    verticalPadding: 0
    focusPolicy: Qt.NoFocus
    text: name
    autoExclusive: mark === PeopleList.Plate
    opacity: available || boxed ? 1 : Theme.disabledOpacity
    Tooltip.text: available ? name : reason
    Accessible.description: available ? subtitle : reason
    Accessible.focusable: true
    Accessible.focused: reached
    onReachedChanged: reached && ScreenReader.follow(this)
    onToggled: {
        list.touch(index);
        if (available)
            list.toggled(key);
    }

    background: Rectangle {
        radius: Theme.listRowRadius
        color: row.checked && row.mark === PeopleList.Plate ? Theme.highlight : row.hovered && row.available ? Theme.rowHover : "transparent"

        FocusRing {
            anchors.margins: 0
            around: Theme.listRowRadius - 3
            visible: row.reached
        }
    }

    indicator: Icon {
        visible: row.mark !== PeopleList.Plate
        // Align the circle with the edge, and not the empty margin of the icon.
        x: row.boxed !== row.mirrored ? row.padding - 2 : row.width - width - row.padding + 2
        height: row.height
        size: row.boxed ? 18 : 20
        name: row.boxed ? row.checked ? "checkmark.square.fill" : "square" : row.checked ? "checkmark.circle.fill" : "circle"
        color: row.checked ? Theme.accentFill : row.boxed ? Theme.tertiary : Theme.ring
        opacity: row.available || !row.boxed ? 1 : Theme.disabledOpacity
    }

    contentItem: Item {
        LayoutMirroring.enabled: row.mirrored
        LayoutMirroring.childrenInherit: true

        Loader {
            id: face

            anchors.left: parent.left
            anchors.leftMargin: row.boxed ? 26 : 0
            anchors.verticalCenter: parent.verticalCenter
            sourceComponent: row.avatar
        }

        Column {
            anchors.left: face.right
            anchors.leftMargin: Theme.space10
            anchors.right: noteLabel.left
            anchors.rightMargin: Theme.space10
            anchors.verticalCenter: parent.verticalCenter

            Label {
                width: parent.width
                elide: Text.ElideRight
                text: row.name
                Accessible.ignored: true
            }

            Label {
                width: parent.width
                visible: text !== ""
                style: Label.Footnote
                color: Theme.secondary
                elide: Text.ElideRight
                text: row.subtitle
                Accessible.ignored: true
            }
        }

        Label {
            id: noteLabel

            anchors.right: parent.right
            anchors.rightMargin: row.ringed ? 28 : 0
            anchors.verticalCenter: parent.verticalCenter
            color: Theme.secondary
            text: row.note
        }
    }
}
