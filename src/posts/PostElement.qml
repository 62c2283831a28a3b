import QtQuick
import Vyn

/// A card for a post that is shared in a message. Its size doesn't change when the post is loaded.
Clickable {
    id: card

    required property MessageContent content
    /// The id of the post.
    required property string post

    width: Math.min(256, content.widest)
    height: 80
    enabled: reader.loaded || reader.failed
    opacity: down && reader.loaded ? Theme.pressedOpacity : 1
    focusPolicy: reader.loaded ? Qt.TabFocus : Qt.NoFocus
    text: reader.loaded ? qsTr("Post by %1").arg(reader.entry.author) : ""
    Accessible.description: reader.entry.summary
    onClicked: reader.loaded && content.wanted("PostPage", { post: post })

    PostReader {
        id: reader

        conversation: card.content.conversation
        post: card.post
        seen: card.visible
    }

    background: Rectangle {
        radius: 14
        color: Theme.quaternary

        FocusRing {
            around: parent.radius
            visible: card.visualFocus
        }
    }

    contentItem: Item {
        Spinner {
            anchors.centerIn: parent
            visible: !reader.loaded && !reader.failed
        }

        Label {
            anchors.left: parent.left
            anchors.leftMargin: 10
            anchors.right: again.left
            anchors.rightMargin: 10
            anchors.verticalCenter: parent.verticalCenter
            visible: reader.failed
            color: Theme.secondary
            elide: Text.ElideRight
            text: qsTr("This post isn’t available.")
        }

        Button {
            id: again

            anchors.right: parent.right
            anchors.rightMargin: 10
            anchors.verticalCenter: parent.verticalCenter
            height: 26
            visible: reader.failed
            text: qsTr("Retry")
            onClicked: reader.load()
        }

        LoadedPicture {
            id: photo

            x: 10
            anchors.verticalCenter: parent.verticalCenter
            width: 52
            height: 52
            radius: 8
            visible: source !== ""
            source: reader.loaded ? reader.entry.photo : ""

            Icon {
                anchors.centerIn: parent
                visible: !photo.loaded
                name: "photo"
                color: Theme.secondary
            }
        }

        Column {
            anchors.left: photo.visible ? photo.right : parent.left
            anchors.leftMargin: 10
            anchors.right: sign.left
            anchors.rightMargin: 10
            anchors.verticalCenter: parent.verticalCenter
            visible: reader.loaded
            spacing: Theme.space4

            Label {
                width: parent.width
                style: Label.Headline
                elide: Text.ElideRight
                text: reader.entry.author
                Accessible.ignored: true
            }

            Label {
                width: parent.width
                style: Label.Callout
                wrapMode: Text.Wrap
                maximumLineCount: 2
                elide: Text.ElideRight
                text: reader.entry.summary
                Accessible.ignored: true
            }
        }

        Icon {
            id: sign

            anchors.right: parent.right
            anchors.rightMargin: 10
            anchors.verticalCenter: parent.verticalCenter
            visible: reader.loaded
            size: 13
            name: "chevron.right"
            mirrored: card.mirrored
            color: Theme.secondary
        }
    }
}
