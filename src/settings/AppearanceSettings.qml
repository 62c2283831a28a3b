import QtQuick
import Vyn

/// Offers the themes of the program.
SettingsGroup {
    id: group

    required property AppAppearance appearance

    title: qsTr("App theme")

    Item {
        width: parent.width
        implicitHeight: cards.height + 36

        Row {
            id: cards

            y: 18
            width: parent.width
            spacing: Theme.space20

            Repeater {
                model: [qsTr("System"), qsTr("Light"), qsTr("Dark")]

                Clickable {
                    id: card

                    required property int index
                    required property string modelData
                    readonly property bool selected: group.appearance.mode === index

                    width: (cards.width - 2 * cards.spacing) / 3
                    implicitHeight: contentItem.implicitHeight
                    text: modelData
                    Accessible.selectable: true
                    Accessible.selected: selected
                    Accessible.description: selected ? qsTr("Selected") : ""
                    onClicked: group.appearance.choose(index)

                    contentItem: Column {
                        spacing: Theme.space10

                        AppearancePreview {
                            width: parent.width
                            mode: card.index
                            green: group.appearance.bubble === AppAppearance.Green

                            Rectangle {
                                anchors.fill: parent
                                radius: Theme.fieldRadius
                                color: "transparent"
                                border.width: card.selected ? 2 : 1
                                border.color: card.selected ? Theme.accentFill : Theme.fieldEdge
                            }

                            FocusRing {
                                around: Theme.fieldRadius
                                visible: card.visualFocus
                            }
                        }

                        Label {
                            width: parent.width
                            horizontalAlignment: Text.AlignHCenter
                            style: Label.Callout
                            font.weight: card.selected ? Font.Medium : Font.Normal
                            text: card.modelData
                            Accessible.ignored: true
                        }
                    }
                }
            }
        }
    }
}
