import QtQuick
import Vyn

/// A search result, with the searched words highlighted.
ListRow {
    id: row

    required property string message
    required property string title
    required property string note
    required property string author
    required property string preview
    required property string summary
    required property chat chat
    required property ChatStore store
    /// The searched words.
    required property string term
    /// The maximum number of lines for the message.
    property int maxLines: 3
    property bool overview: false
    /// This result was opened last.
    property bool opened: false
    readonly property alias picture: avatar

    /// Emitted to open the menu below `control`, or at the mouse if it is null.
    signal menuWanted(Item control)
    signal profileWanted

    implicitHeight: message === "" ? 40 : lines.height + topPadding + bottomPadding
    padding: 16
    topPadding: 7
    bottomPadding: 8
    leftInset: 8
    rightInset: 8
    Accessible.name: summary

    MouseArea {
        anchors.fill: parent
        acceptedButtons: Qt.RightButton
        onPressed: row.menuWanted(null)
    }

    background: Rectangle {
        radius: Theme.chatRowRadius
        color: row.down || row.opened ? Theme.rowSelected : row.hovered ? Theme.rowHover : "transparent"

        FocusRing {
            anchors.margins: 0
            around: parent.radius - 3
            visible: row.reached
        }
    }

    contentItem: Item {
        Loader {
            id: avatar

            anchors.verticalCenter: parent.verticalCenter
            width: active ? 28 : 0
            height: width
            active: row.message === ""

            sourceComponent: ConversationAvatar {
                size: 28
                store: row.store
                chat: row.chat

                MouseArea {
                    anchors.fill: parent
                    onClicked: row.profileWanted()
                }
            }
        }

        HighlightedLabel {
            anchors.left: avatar.right
            anchors.leftMargin: Theme.space10
            anchors.right: parent.right
            anchors.verticalCenter: parent.verticalCenter
            visible: avatar.active
            text: visible ? row.title : ""
            query: row.term
        }

        Column {
            id: lines

            width: parent.width
            visible: !avatar.active
            spacing: 4

            Item {
                width: parent.width
                height: name.height

                HighlightedLabel {
                    id: name

                    width: parent.width - (date.text === "" ? 0 : date.width + Theme.space8)
                    style: Label.Headline
                    text: lines.visible ? row.title : ""
                    // Don't highlight words in the name of an author, which isn't searched.
                    query: row.overview ? row.term : ""
                }

                Label {
                    id: date

                    anchors.right: parent.right
                    anchors.baseline: name.baseline
                    style: Label.Caption
                    color: Theme.secondary
                    text: row.note
                    Accessible.ignored: true
                }
            }

            Label {
                width: parent.width
                visible: text !== ""
                style: Label.Caption
                color: Theme.secondary
                elide: Text.ElideRight
                text: row.author
                Accessible.ignored: true
            }

            HighlightedLabel {
                width: parent.width
                maximumLineCount: row.maxLines
                color: row.overview ? Theme.secondary : Theme.ink
                text: row.preview
                query: row.term
            }
        }
    }
}
