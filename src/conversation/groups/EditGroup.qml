import QtQuick
import QtQuick.Templates as T
import Vyn

/// A sheet to edit the name, the photo and the texts of a group.
Sheet {
    id: sheet

    required property Conversation conversation
    readonly property EditGroupModel group: EditGroupModel {
        conversation: sheet.conversation
        onSaved: sheet.close()
    }

    implicitWidth: 420
    padding: 20
    topPadding: 20
    closePolicy: group.busy || group.changed ? T.Popup.NoAutoClose : T.Popup.CloseOnEscape
    mainButton: save

    DiscardQuestion {
        page: sheet
        asks: sheet.group.changed && !sheet.group.busy
    }

    /// The title of a text field, and how many characters are used.
    component Heading: Item {
        property alias title: caption.text
        required property int length
        required property int limit

        width: parent.width
        height: caption.height

        Label {
            id: caption

            style: Label.Callout
            font.weight: Font.Medium
            Accessible.ignored: true
        }

        Label {
            anchors.right: parent.right
            anchors.baseline: caption.baseline
            style: Label.Caption
            color: parent.length > parent.limit ? Theme.red : Theme.secondary
            text: parent.length + "/" + parent.limit
        }
    }

    component LongField: Column {
        id: field

        property alias title: heading.title
        property alias length: heading.length
        property string text

        signal edited(string text)

        width: parent.width
        spacing: 5

        Heading {
            id: heading

            length: 0
            limit: sheet.group.maxTextLength
        }

        TextArea {
            width: parent.width
            minimumLines: 3
            maximumLines: 3
            placeholderText: field.title
            text: field.text
            onTextEdited: field.edited(text)
        }
    }

    contentItem: FocusScope {
        focus: true
        implicitHeight: fields.y + fields.contentHeight + message.height

        Item {
            id: head

            width: parent.width
            height: save.height
            enabled: !sheet.group.busy

            Button {
                text: qsTr("Cancel")
                onClicked: sheet.close()
            }

            Label {
                anchors.centerIn: parent
                style: Label.Title3
                text: qsTr("Edit group")
                Accessible.role: Accessible.Heading
            }

            Button {
                id: save

                anchors.right: parent.right
                kind: Button.Accent
                enabled: sheet.group.ready
                busy: sheet.group.busy
                text: qsTr("Save")
                onClicked: sheet.group.save()
            }
        }

        PageColumn {
            id: fields

            x: -inset
            y: head.height + Theme.space12
            width: parent.width + 2 * inset
            height: message.y - y
            enabled: !sheet.group.busy
            inset: Theme.space12
            spacing: Theme.space14
            topPadding: Theme.space2
            bottomPadding: Theme.space2

            ChatAvatar {
                anchors.horizontalCenter: parent.horizontalCenter
                size: 76
                name: sheet.group.name
                url: sheet.group.picture ? "" : sheet.group.url

                ShownPicture {
                    anchors.fill: parent
                    picture: sheet.group.picture
                }
            }

            Button {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: sheet.group.manages
                text: qsTr("Choose photo…")
                onClicked: sheet.group.choosePhoto(Math.round(76 * Screen.devicePixelRatio))
            }

            Column {
                width: parent.width
                spacing: Theme.space12

                Column {
                    width: parent.width
                    spacing: 5

                    Heading {
                        title: qsTr("Group name")
                        length: sheet.group.nameLength
                        limit: sheet.group.maxNameLength
                    }

                    TextField {
                        width: parent.width
                        focus: true
                        placeholderText: qsTr("Group name")
                        value: sheet.group.name
                        onEdited: value => sheet.group.name = value
                    }
                }

                LongField {
                    title: qsTr("Description")
                    length: sheet.group.aboutLength
                    text: sheet.group.about
                    onEdited: text => sheet.group.about = text
                }

                LongField {
                    visible: sheet.group.manages
                    title: qsTr("Announcement")
                    length: sheet.group.noticeLength
                    text: sheet.group.notice
                    onEdited: text => sheet.group.notice = text
                }
            }
        }

        FailureText {
            id: message

            anchors.bottom: parent.bottom
            width: parent.width
            height: (implicitHeight + Theme.space12) * (text !== "")
            verticalAlignment: Text.AlignBottom
            text: sheet.group.error
        }
    }
}
