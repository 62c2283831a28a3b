import QtQuick
import Vyn

/// The status of a message that is being sent, and the buttons to handle a failure.
Loader {
    id: fate

    required property OutgoingBubbleModel send
    required property int widest
    required property ChatTheme theme

    component Words: Label {
        style: Label.Caption
        color: fate.theme.secondary
    }

    component Choice: Button {
        height: 26
    }

    TextBackground {
        anchors.leftMargin: -fate.theme.plateSide
        anchors.rightMargin: -fate.theme.plateSide
        anchors.topMargin: -fate.theme.plateTop
        anchors.bottomMargin: -fate.theme.plateTop
        theme: fate.theme
        solid: true
    }

    sourceComponent: send.error ? failed : send.transfer ? uploading : send.accepted ? accepted : send.blockedByEarlier ? blockedByEarlier : waiting

    Component {
        id: failed

        BoxLayout {
            spacing: 5
            alignment: 1

            IconNote {
                width: Math.min(implicitWidth, fate.widest)
                style: Label.Caption
                ink: Theme.red
                iconName: "exclamationmark.circle"
                text: fate.send.error
            }

            BoxLayout {
                horizontal: true
                spacing: Theme.space8

                Choice {
                    width: text ? implicitWidth : 0
                    visible: width > 0
                    enabled: fate.send.canRetry
                    text: fate.send.retryTitle
                    onClicked: fate.send.retry()
                }

                Choice {
                    width: fate.send.offersEdit ? implicitWidth : 0
                    visible: width > 0
                    enabled: fate.send.canEdit
                    text: qsTr("Edit")
                    Tooltip.text: qsTr("Move back to an empty composer")
                    onClicked: fate.send.edit()
                }

                Choice {
                    text: qsTr("Remove")
                    onClicked: fate.send.remove()
                }
            }
        }
    }

    Component {
        id: uploading

        // Use the height of the text that will replace this, although the button is higher.
        Item {
            implicitWidth: upload.implicitWidth
            implicitHeight: Theme.textStyles[Label.Caption].line

            BoxLayout {
                id: upload

                anchors.verticalCenter: parent.verticalCenter
                horizontal: true
                spacing: Theme.space8
                alignment: 0.5

                Words {
                    width: text ? implicitWidth : 0
                    text: fate.send.progress
                }

                TransferControl {
                    transfer: fate.send.transfer
                    label: qsTr("upload")
                }
            }
        }
    }

    Component {
        id: accepted

        Words {
            text: qsTr("Delivered")
        }
    }

    Component {
        id: blockedByEarlier

        BoxLayout {
            horizontal: true
            spacing: Theme.space8
            alignment: 0.5

            Words {
                text: fate.send.progress
            }

            Choice {
                enabled: fate.send.canRetry
                text: qsTr("Retry")
                onClicked: fate.send.retry()
            }
        }
    }

    Component {
        id: waiting

        BoxLayout {
            horizontal: true
            spacing: 5
            alignment: 0.5

            Spinner {
                size: 12
            }

            Words {
                width: Math.min(implicitWidth, fate.widest - 17)
                elide: Text.ElideMiddle
                text: fate.send.progress
            }
        }
    }
}
