import QtQuick
import Vyn

/// A message in a folder, with its sender or recipients, subject, time and first words.
ListRow {
    id: row

    required property string person
    required property string subject
    required property string time
    required property string preview

    implicitHeight: texts.height + 21
    Accessible.name: person
    Accessible.description: subject + ". " + time + ". " + preview

    background: Item {
        Rectangle {
            x: 6
            width: parent.width - 2 * x
            height: parent.height - 1
            radius: 10
            color: Theme.inkAt(0.05)
            visible: row.hovered
        }

        FocusRing {
            anchors.leftMargin: 6
            anchors.rightMargin: 6
            around: 10
            visible: row.reached
        }

        Separator {
            x: 18
            anchors.bottom: parent.bottom
            width: parent.width - 2 * x
        }
    }

    contentItem: Item {
        Column {
            id: texts

            x: 18
            y: 10
            width: row.width - 2 * x
            spacing: Theme.space2

            Item {
                width: parent.width
                height: who.height

                Label {
                    id: who

                    width: parent.width - when.width - Theme.space8
                    style: Label.Headline
                    maximumLineCount: 1
                    elide: Text.ElideRight
                    text: row.person
                    Accessible.ignored: true
                }

                Label {
                    id: when

                    anchors.right: parent.right
                    anchors.verticalCenter: who.verticalCenter
                    style: Label.Caption
                    color: Theme.secondary
                    text: row.time
                    Accessible.ignored: true
                }
            }

            Label {
                width: parent.width
                maximumLineCount: 1
                elide: Text.ElideRight
                text: row.subject
                Accessible.ignored: true
            }

            Label {
                width: parent.width
                visible: text !== ""
                style: Label.Callout
                color: Theme.secondary
                wrapMode: Text.Wrap
                maximumLineCount: 2
                elide: Text.ElideRight
                text: row.preview
                Accessible.ignored: true
            }
        }
    }
}
