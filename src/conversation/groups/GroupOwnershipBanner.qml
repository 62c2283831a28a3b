import QtQuick
import Vyn

/// Shows the offer to become the owner of a group, with buttons to answer it. Takes no space without an
/// offer.
Item {
    id: banner

    required property Conversation conversation
    readonly property bool shown: offer.text !== ""

    visible: shown
    height: shown ? content.height : 0

    GroupOwnershipBannerModel {
        id: offer

        conversation: banner.conversation
    }

    Loader {
        id: content

        width: parent.width
        active: banner.shown

        sourceComponent: Rectangle {
            height: column.height
            radius: 12
            color: Theme.quaternary

            Column {
                id: column

                x: 12
                width: parent.width - 24
                topPadding: 12
                bottomPadding: 12
                spacing: Theme.space8

                Label {
                    width: parent.width
                    style: Label.Callout
                    wrapMode: Text.Wrap
                    text: offer.text
                }

                Flow {
                    width: parent.width
                    visible: offer.answers.length > 0
                    spacing: Theme.space8

                    Repeater {
                        model: offer.answers

                        Button {
                            required property int index
                            required property string modelData

                            height: 28
                            enabled: !offer.busy
                            kind: index === 0 && offer.answers.length > 1 ? Button.Accent : Button.Quiet
                            text: modelData
                            onClicked: offer.answer(index)
                        }
                    }

                    FailureText {
                        width: Math.min(implicitWidth, parent.width)
                        height: Math.max(implicitHeight, 28)
                        verticalAlignment: Text.AlignVCenter
                        style: Label.Callout
                        text: offer.failure
                    }
                }
            }
        }
    }
}
