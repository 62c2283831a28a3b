import QtQuick
import QtQuick.Templates as T
import Vyn

/// Shows the text of a voice message, in a language that the person can select.
Popover {
    id: popover

    required property VoiceTranscript transcript

    padding: 14
    contentWidth: 280 - 2 * padding

    contentItem: Column {
        spacing: Theme.space10

        Item {
            width: parent.width
            height: 24

            Clickable {
                id: language

                anchors.verticalCenter: parent.verticalCenter
                implicitWidth: name.width + 18
                implicitHeight: 24
                focus: true
                opacity: down ? Theme.pressedOpacity : 1
                text: qsTr("Spoken language")
                Accessible.description: name.text
                Tooltip.text: text
                onClicked: languages.openUnder(language)

                Label {
                    id: name

                    anchors.verticalCenter: parent.verticalCenter
                    width: Math.min(implicitWidth, 190)
                    style: Label.Callout
                    color: Theme.secondary
                    elide: Text.ElideRight
                    text: popover.transcript?.nameOf(popover.transcript.language) ?? ""
                    Accessible.ignored: true
                }

                Icon {
                    anchors.right: parent.right
                    anchors.verticalCenter: parent.verticalCenter
                    size: 13
                    name: "chevron.up.chevron.down"
                    color: Theme.secondary
                }

                FocusRing {
                    around: Theme.menuRowRadius
                    visible: language.visualFocus
                }
            }

            RoundButton {
                id: copy

                property bool done: false

                anchors.right: parent.right
                size: 24
                glass: false
                visible: words.text !== ""
                icon.name: done ? "checkmark" : "doc.on.doc"
                icon.width: 15
                icon.color: Theme.secondary
                text: qsTr("Copy")
                onVisibleChanged: done = false
                onClicked: {
                    Clipboard.copy(words.text);
                    done = true;
                }
            }
        }

        Row {
            spacing: Theme.space8
            visible: popover.transcript?.working ?? false

            Spinner {}

            Label {
                style: Label.Callout
                text: qsTr("Transcribing…")
            }
        }

        Column {
            width: parent.width
            spacing: Theme.space10
            visible: (popover.transcript?.error ?? "") !== ""

            OutcomeText {
                width: parent.width
                style: Label.Callout
                text: popover.transcript?.error ?? ""
            }

            Button {
                text: qsTr("Retry")
                onClicked: popover.transcript.retry()
            }
        }

        Flickable {
            id: page

            width: parent.width
            height: Math.min(words.contentHeight, 210)
            visible: words.text !== ""
            contentHeight: words.contentHeight
            boundsBehavior: Flickable.StopAtBounds
            clip: true

            T.ScrollBar.vertical: ScrollBar {}

            SelectableText {
                id: words

                width: parent.width
                activeFocusOnTab: true
                text: popover.transcript?.text ?? ""
                Keys.forwardTo: ScrollKeys {
                    page: page
                }

                Announcement {
                    text: words.text
                }
            }
        }
    }

    Menu {
        id: languages

        Instantiator {
            model: popover.transcript?.languages ?? []
            delegate: MenuItem {
                required property var modelData

                text: popover.transcript?.nameOf(modelData) ?? ""
                onTriggered: popover.transcript.readIn(modelData)
            }
            onObjectAdded: (index, object) => languages.insertItem(index, object)
            onObjectRemoved: (index, object) => languages.removeItem(object)
        }
    }
}
