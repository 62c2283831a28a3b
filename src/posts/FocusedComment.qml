import QtQuick
import Vyn

/// The comment that a notice is about, above its post.
Rectangle {
    id: card

    required property noticePost entry
    /// The id of the comment.
    required property string target
    required property ChatStore store

    implicitHeight: lines.height + 2 * Theme.space10
    radius: Theme.fieldRadius
    color: Theme.buttonFill

    FocusedCommentModel {
        id: comment

        entry: card.entry
        target: card.target
        store: card.store
    }

    Column {
        id: lines

        x: Theme.space10
        y: Theme.space10
        width: parent.width - 2 * x
        spacing: 5

        IconNote {
            width: parent.width
            visible: comment.found
            style: Label.Callout
            iconName: "arrowshape.turn.up.left"
            text: comment.author
        }

        SelectableText {
            width: parent.width
            visible: text !== ""
            text: comment.text
        }

        Label {
            width: parent.width
            visible: comment.unavailable
            color: Theme.secondary
            text: qsTr("Comment unavailable")
        }

        FailureRow {
            message: comment.failed ? qsTr("Couldn’t open this item.") : ""
            onRetried: comment.load()
        }

        Spinner {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: !comment.found && !comment.unavailable && !comment.failed
        }
    }
}
