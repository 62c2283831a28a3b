import QtQuick
import Vyn

/// A whole post, with its author and comments.
Column {
    id: view

    required property noticePost entry
    /// The id of the comment to show first, or empty.
    property string target
    required property ChatStore store

    width: parent ? parent.width : implicitWidth
    spacing: Theme.space12

    Loader {
        width: parent.width
        active: view.target !== ""
        visible: active

        sourceComponent: FocusedComment {
            entry: view.entry
            target: view.target
            store: view.store
        }
    }

    Separator {
        width: parent.width
        visible: view.target !== ""
    }

    Item {
        width: parent.width
        height: picture.height

        ProfileAvatar {
            id: picture

            size: 32
            name: view.entry.author
            url: view.entry.picture
            showsVynBadge: view.entry.showsVynBadge
            surface: Theme.popover
        }

        Label {
            anchors.left: picture.right
            anchors.leftMargin: Theme.space8
            anchors.right: parent.right
            anchors.verticalCenter: parent.verticalCenter
            style: Label.Headline
            elide: Text.ElideRight
            text: view.entry.author
            Accessible.role: Accessible.Heading
        }
    }

    Repeater {
        model: view.entry.items

        Item {
            id: item

            required property var modelData
            readonly property bool leads: modelData.kind === "link"

            width: view.width
            height: leads ? link.height : words.height

            SelectableText {
                id: words

                width: parent.width
                visible: !item.leads
                style: item.modelData.kind === "title" ? Label.Headline : Label.Body
                ink: item.modelData.kind === "note" ? Theme.secondary : Theme.ink
                text: item.leads ? "" : item.modelData.text
            }

            PostLink {
                id: link

                visible: item.leads
                address: item.modelData.address
                text: item.leads ? item.modelData.text : ""
            }
        }
    }

    PostLink {
        visible: view.entry.isPublic
        address: view.entry.publicLink
        text: qsTr("Open in Browser")
    }

    Repeater {
        model: view.entry.comments

        Column {
            id: comment

            required property var modelData

            width: view.width
            visible: modelData.id !== view.target
            spacing: 5
            bottomPadding: Theme.space8

            Separator {
                width: parent.width
            }

            Item {
                width: parent.width
                height: Theme.space8 + 5
            }

            Label {
                width: parent.width
                style: Label.Callout
                font.weight: Font.Medium
                color: Theme.secondary
                elide: Text.ElideRight
                text: comment.modelData.author
            }

            SelectableText {
                width: parent.width
                text: comment.modelData.text
            }
        }
    }
}
