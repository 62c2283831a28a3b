import QtQuick
import Vyn

/// The form to answer a question, by its options or by a text.
BoxLayout {
    id: form

    required property DecisionCardModel decision

    spacing: Theme.space10

    BoxLayout {
        width: form.width
        spacing: Theme.space6

        Repeater {
            // A number as the model keeps the delegates when an option is selected, and so the focus.
            model: form.decision.options.length

            DecisionOption {
                required property int index
                readonly property var option: form.decision.options[index]

                width: form.width
                multiple: form.decision.multiple
                text: option?.label ?? ""
                checked: option?.chosen ?? false
                onToggled: form.decision.choose(option.id)
            }
        }
    }

    TextArea {
        id: words

        width: form.width
        height: implicitHeight
        minimumLines: 1
        maximumLines: 5
        placeholderText: qsTr("Write a reply")
        text: form.decision.text
        onTextEdited: form.decision.write(text)
    }

    Item {
        width: form.width
        height: send.height

        Label {
            anchors.left: parent.left
            anchors.right: send.left
            anchors.rightMargin: Theme.space8
            anchors.verticalCenter: parent.verticalCenter
            visible: form.decision.multiple
            style: Label.Caption
            color: Theme.secondary
            elide: Text.ElideRight
            text: qsTr("Choose one or more")
        }

        Button {
            id: send

            anchors.right: parent.right
            kind: Button.Accent
            enabled: form.decision.canReply || (words.composing && words.text === "")
            text: qsTr("Reply")
            onClicked: form.decision.reply()
        }
    }
}
