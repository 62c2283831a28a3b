import QtQuick
import Vyn

/// A sheet with the whole post that is shared in a message.
Sheet {
    id: sheet

    required property ChatStore store
    required property string post

    implicitWidth: 410
    implicitHeight: 440
    padding: 0
    topPadding: 0

    contentItem: ReadPost {
        store: sheet.store
        post: sheet.post
        // The sheet's accessible name is its first heading, which only exists once the post is loaded.
        onLoadedChanged: Qt.callLater(sheet.spokenTitle.announce)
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
