import QtQuick
import Vyn

/// Lets the person select a colour or a photo as the wallpaper of a chat, or of all chats if `conversation`
/// is null.
PageColumn {
    id: picker

    required property ChatStore store
    property Conversation conversation: null
    /// Cards on a sheet have no shadow.
    property bool shadow: true

    topPadding: Theme.space6
    bottomPadding: Theme.space24

    ChatBackgroundPickerModel {
        id: model

        store: picker.store
        conversation: picker.conversation
    }

    DetailCard {
        enabled: choices.enabled
        shadow: picker.shadow

        Grid {
            id: swatches

            readonly property real cell: (width - (columns - 1) * spacing) / columns

            width: parent.width
            topPadding: Theme.space12
            bottomPadding: Theme.space12
            columns: 5
            spacing: Theme.space8
            opacity: enabled ? 1 : Theme.disabledOpacity

            Repeater {
                model: ["", ...model.tints]

                ChoiceControl {
                    id: option

                    required property string modelData
                    required property int index
                    readonly property bool chosen: index - 1 === model.chosen

                    implicitWidth: swatches.cell
                    implicitHeight: 44
                    opacity: down ? Theme.pressedOpacity : 1
                    text: modelData === "" ? qsTr("Default") : qsTranslate("WallpaperTint", modelData)
                    checked: chosen
                    autoExclusive: true
                    Tooltip.text: modelData === "" ? qsTr("Use default background") : text
                    onClicked: model.chooseTint(index - 1)

                    contentItem: Item {
                        WallpaperSwatch {
                            anchors.centerIn: parent
                            tint: option.index - 1
                            selected: option.chosen
                            ink: Theme.ink
                            secondary: Theme.secondary

                            FocusRing {
                                anchors.margins: -5
                                around: 16
                                visible: option.visualFocus
                            }
                        }
                    }

                    ButtonKeys {}
                }
            }
        }
    }

    DetailCard {
        id: choices

        enabled: model.available && !model.busy
        shadow: picker.shadow

        DetailAction {
            icon.name: "photo.on.rectangle"
            text: qsTr("Choose from Photos…")
            onClicked: model.choosePhoto()
        }

        DetailAction {
            icon.name: "folder"
            text: qsTr("Choose File…")
            onClicked: model.chooseFile()
        }
    }

    Column {
        width: parent.width
        spacing: Theme.space10
        visible: !picker.conversation

        Label {
            width: parent.width
            style: Label.Callout
            color: Theme.secondary
            wrapMode: Text.Wrap
            text: qsTr("Chats with their own backgrounds keep them. Changes stay on this computer.")
        }

        Button {
            enabled: choices.enabled
            text: qsTr("Apply to all chats…")
            onClicked: confirmation.make(picker).open()
        }
    }

    Spinner {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: model.busy
    }

    FailureText {
        anchors.horizontalCenter: parent.horizontalCenter
        text: model.failed ? qsTr("Couldn’t save the background.") : ""
    }

    PopupFactory {
        id: confirmation

        Confirmation {
            title: qsTr("Apply to all chats?")
            text: qsTr("This removes the individual backgrounds for this account on this computer.")
            action: qsTr("Apply")
            destructive: true
            onAccepted: model.applyToAllChats()
        }
    }
}
