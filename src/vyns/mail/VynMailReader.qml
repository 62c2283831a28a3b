import QtQuick
import Vyn

/// A message as plain text. The sender can be expanded to show the addresses and the date.
PageColumn {
    id: reader

    required property vynEmail mail
    property bool detailed: false

    component Detail: Item {
        id: line

        required property string title
        required property string value

        width: parent ? parent.width : 0
        height: Math.max(name.height, content.height)

        Label {
            id: name

            style: Label.Callout
            color: Theme.secondary
            text: line.title
        }

        SelectableText {
            id: content

            x: 42
            width: parent.width - x
            style: Label.Callout
            wrapMode: TextEdit.Wrap
            text: line.value
            Accessible.name: line.title + " " + line.value
        }
    }

    inset: 20
    topPadding: 0
    bottomPadding: 18
    spacing: 12

    SelectableText {
        width: parent.width
        style: Label.Title2
        text: reader.mail.title
        Accessible.role: Accessible.Heading
    }

    ChoiceControl {
        id: head

        width: parent.width
        implicitHeight: 20
        text: reader.mail.sender
        Accessible.description: reader.mail.time
        checked: reader.detailed
        onClicked: reader.detailed = !reader.detailed

        contentItem: Item {
            Icon {
                anchors.verticalCenter: parent.verticalCenter
                size: 12
                name: "chevron.right"
                rotation: reader.detailed ? 90 : 0
                mirrored: head.mirrored && !reader.detailed
                color: Theme.secondary
            }

            Label {
                x: 21
                anchors.verticalCenter: parent.verticalCenter
                width: parent.width - x - time.width - Theme.space8
                style: Label.Headline
                maximumLineCount: 1
                elide: Text.ElideRight
                text: reader.mail.sender
                Accessible.ignored: true
            }

            Label {
                id: time

                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
                style: Label.Callout
                color: Theme.secondary
                text: reader.mail.time
                Accessible.ignored: true
            }
        }

        FocusRing {
            anchors.margins: -Theme.space4
            around: Theme.space6
            visible: head.visualFocus
        }

        ButtonKeys {}
    }

    Column {
        x: 21
        width: parent.width - x
        visible: reader.detailed
        spacing: 8

        Detail {
            title: qsTr("From")
            value: reader.mail.address
        }

        Detail {
            title: qsTr("To")
            value: reader.mail.recipients
        }

        Detail {
            title: qsTr("Cc")
            visible: value !== ""
            value: reader.mail.copies
        }

        Detail {
            title: qsTr("Date")
            value: reader.mail.date
        }
    }

    Separator {
        width: parent.width
    }

    SelectableText {
        width: parent.width
        leading: 3
        text: reader.mail.body
    }
}
