import QtQuick
import Vyn

/// A record in the list. All records of a kind share one card, and the first one shows their heading.
Item {
    id: row

    required property int index
    required property string title
    required property string summary
    required property string iconName
    required property string heading
    required property bool last
    readonly property bool first: heading !== ""
    readonly property real inset: 22

    signal clicked

    width: ListView.view?.width ?? implicitWidth
    implicitHeight: button.y + button.height

    Label {
        id: name

        x: row.inset
        y: row.index === 0 ? Theme.space12 : row.inset
        width: parent.width - 2 * x
        visible: row.first
        style: Label.Headline
        color: Theme.secondary
        elide: Text.ElideRight
        text: row.heading
        Accessible.role: Accessible.Heading
    }

    // This row's part of the card, which continues in the next rows. The margins contain the shadow.
    Item {
        readonly property real above: row.first ? Theme.space8 : 0
        readonly property real below: row.last ? Theme.space8 : 0

        x: button.x - Theme.space8
        y: button.y - above
        width: button.width + 2 * Theme.space8
        height: button.height + above + below
        clip: true

        Surface {
            x: Theme.space8
            y: row.first ? Theme.space8 : -Theme.space20
            width: button.width
            height: button.height + (row.first ? 0 : Theme.space20) + (row.last ? 0 : Theme.space20)
            radius: 14

            Rectangle {
                anchors.fill: parent
                radius: parent.radius
                visible: button.hovered && button.enabled
                color: Theme.rowHover
            }
        }
    }

    Separator {
        x: button.x + 58
        y: button.y
        width: button.width - 58 - Theme.cardInset
        visible: !row.first
    }

    ListRow {
        id: button

        x: row.inset
        y: row.first ? name.y + name.height + Theme.space12 : 0
        width: parent.width - 2 * x
        height: 68
        index: row.index
        owner: row.ListView.view?.parent as RowList
        text: row.title
        Accessible.name: row.title
        Accessible.description: row.summary
        onClicked: row.clicked()

        Rectangle {
            id: tile

            x: Theme.space12
            anchors.verticalCenter: parent.verticalCenter
            width: 34
            height: 34
            radius: 9
            color: Theme.quaternary

            Icon {
                anchors.centerIn: parent
                size: 18
                name: row.iconName
                color: Theme.secondary
            }
        }

        Column {
            anchors.left: tile.right
            anchors.leftMargin: Theme.space12
            anchors.right: sign.left
            anchors.rightMargin: Theme.space8
            anchors.verticalCenter: parent.verticalCenter
            spacing: 6

            Label {
                width: parent.width
                font.weight: Font.Medium
                elide: Text.ElideRight
                maximumLineCount: 1
                text: row.title
                Accessible.ignored: true
            }

            Label {
                width: parent.width
                color: Theme.secondary
                elide: Text.ElideRight
                maximumLineCount: 1
                text: row.summary
                Accessible.ignored: true
            }
        }

        Icon {
            id: sign

            anchors.right: parent.right
            anchors.rightMargin: Theme.space12
            anchors.verticalCenter: parent.verticalCenter
            name: "chevron.right"
            mirrored: button.mirrored
            color: Theme.tertiary
        }

        FocusRing {
            anchors.margins: 3
            around: 8
            visible: button.reached
        }
    }
}
