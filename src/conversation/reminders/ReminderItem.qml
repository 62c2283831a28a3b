import QtQuick
import Vyn

/// A reminder in a list. A click opens its message.
Item {
    id: item

    required property var reminder
    required property string chat
    required property string preview
    required property string time

    signal clicked
    signal removed

    width: parent ? parent.width : implicitWidth
    implicitHeight: texts.height + 2 * Theme.space12

    Clickable {
        id: message

        anchors.left: parent.left
        anchors.right: bin.left
        anchors.rightMargin: Theme.space8
        height: parent.height
        opacity: down ? Theme.pressedOpacity : 1
        text: qsTr("%1: %2").arg(item.chat).arg(SpokenText.of(item.preview))
        Accessible.description: item.time
        onClicked: item.clicked()

        contentItem: Item {
            Column {
                id: texts

                anchors.verticalCenter: parent.verticalCenter
                width: parent.width
                spacing: 7

                Label {
                    width: parent.width
                    style: Label.Headline
                    elide: Text.ElideRight
                    text: item.chat
                    Accessible.ignored: true
                }

                HighlightedLabel {
                    width: parent.width
                    maximumLineCount: 3
                    text: item.preview
                    Accessible.ignored: true
                }

                Label {
                    style: Label.Callout
                    color: Theme.secondary
                    text: item.time
                    Accessible.ignored: true
                }
            }
        }

        FocusRing {
            anchors.leftMargin: -Theme.space8
            anchors.rightMargin: 0
            anchors.topMargin: 2
            anchors.bottomMargin: 2
            around: Theme.listRowRadius
            visible: message.visualFocus
        }
    }

    RoundButton {
        id: bin

        anchors.right: parent.right
        anchors.rightMargin: -5
        anchors.verticalCenter: parent.verticalCenter
        size: 27
        glass: false
        text: qsTr("Delete reminder")
        icon.name: VynIcon.remove
        icon.width: 17
        icon.color: Theme.secondary
        onClicked: item.removed()
    }
}
