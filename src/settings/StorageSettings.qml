import QtQuick
import Vyn

/// Shows how much space the account's chats use on this computer, and clears cached files.
Column {
    id: page

    required property ChatStore store
    readonly property bool active: Window.active

    function choose(index: int, kind: int) {
        storage.choose(index, kind);
        question.open();
    }

    width: parent ? parent.width : implicitWidth
    spacing: Theme.space16
    onActiveChanged: if (storage.store && (active || !storage.measured))
        storage.refresh()
    Component.onCompleted: storage.refresh()

    StorageSettingsModel {
        id: storage

        store: page.store
    }

    Confirmation {
        id: question

        title: storage.question
        text: storage.explanation
        action: qsTr("Clear Cache")
        destructive: true
        onAccepted: storage.clear()
    }

    DelayedSpinner {
        waits: !storage.measured && storage.error === ""
    }

    SettingsGroup {
        visible: storage.measured
        title: storage.heading

        Column {
            width: parent.width
            topPadding: Theme.space16

            StorageBar {
                width: parent.width
                parts: storage.parts
            }

            StorageRow {
                part: storage.parts[0]
                color: VynCategoryColor.storage[0]
                enabled: !storage.clearing
                onCleared: page.choose(-1, part.kind)
            }
        }

        Repeater {
            // The first part is already shown below the bar.
            model: Math.max(storage.parts.length - 1, 0)

            StorageRow {
                required property int index

                // The last part may disappear before its row is deleted.
                part: storage.parts[index + 1] ?? storage.parts[0]
                color: VynCategoryColor.storage[index + 1]
                enabled: !storage.clearing
                onCleared: page.choose(-1, part.kind)
            }
        }
    }

    Item {
        width: parent.width
        height: all.height
        visible: storage.measured

        Spinner {
            anchors.verticalCenter: parent.verticalCenter
            visible: storage.clearing
        }

        Button {
            id: all

            anchors.right: parent.right
            enabled: !storage.clearing && storage.hasCache
            text: qsTr("Clear All Cache…")
            onClicked: page.choose(-1, -1)
        }
    }

    SettingsGroup {
        visible: storage.measured && storage.chats.count > 0
        title: qsTr("By chat")

        Repeater {
            model: storage.chats

            StorageChatRow {
                required property int index

                enabled: !storage.clearing
                onCleared: kind => page.choose(index, kind)
            }
        }
    }

    Row {
        visible: storage.error !== ""
        spacing: Theme.space8

        OutcomeText {
            anchors.verticalCenter: parent.verticalCenter
            color: Theme.secondary
            text: storage.error
        }

        Button {
            text: qsTr("Refresh")
            onClicked: storage.refresh()
        }
    }
}
