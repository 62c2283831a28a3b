import QtQuick
import Vyn

/// A post that a message shares, whole.
Sheet {
    id: sheet

    required property MessagePages pages
    required property string post

    implicitWidth: 410
    implicitHeight: 440
    padding: 0
    topPadding: 0
    onClosed: destroy()

    contentItem: ReadPost {
        store: sheet.pages.store
        post: sheet.post
        // The first heading comes with it.
        onLoadedChanged: Qt.callLater(sheet.spokenTitle.tell)
    }

    footer: Item {
        implicitHeight: 72

        Separator {
            width: parent.width
        }

        Button {
            anchors.right: parent.right
            anchors.rightMargin: Theme.space20
            anchors.verticalCenter: parent.verticalCenter
            focus: true
            text: qsTr("Done")
            onClicked: sheet.close()
        }
    }
}
