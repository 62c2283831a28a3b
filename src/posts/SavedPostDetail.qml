import QtQuick
import Vyn

/// A saved post, with buttons to remove it and to send it to a chat.
Item {
    id: detail

    required property ChatStore store
    /// The id of the post.
    required property string post

    SavedPostModel {
        id: model

        store: detail.store
        post: detail.post
    }

    ReadPost {
        id: reader

        anchors.top: parent.top
        anchors.bottom: problem.top
        width: parent.width
        store: detail.store
        post: detail.post
    }

    FailureText {
        id: problem

        anchors.bottom: actions.top
        x: Theme.space20
        width: parent.width - 2 * x
        height: (implicitHeight + Theme.space12) * (text !== "")
        text: model.removing.error
    }

    Item {
        id: actions

        anchors.bottom: parent.bottom
        width: parent.width
        height: reader.loaded ? 56 : 0
        visible: reader.loaded
        enabled: !model.removing.running

        Separator {
            width: parent.width
        }

        Button {
            x: Theme.space12
            anchors.verticalCenter: parent.verticalCenter
            icon.name: VynIcon.saves
            text: qsTr("Remove from Saves")
            onClicked: model.remove()
        }

        Button {
            anchors.right: parent.right
            anchors.rightMargin: Theme.space12
            anchors.verticalCenter: parent.verticalCenter
            icon.name: VynIcon.forward
            text: qsTr("Send to Chat")
            onClicked: sending.make(detail).open()
        }
    }

    PopupFactory {
        id: sending

        SendPost {
            store: detail.store
            post: detail.post
        }
    }
}
