import QtQuick
import Vyn

/// Loads a post and shows it.
Item {
    id: page

    required property ChatStore store
    /// The id of the post.
    required property string post
    readonly property alias loaded: reader.loaded

    PostReader {
        id: reader

        store: page.store
        post: page.post
    }

    Spinner {
        anchors.centerIn: parent
        visible: !reader.loaded && !reader.failed
    }

    FailureRow {
        x: Theme.space20
        y: Theme.space16
        width: parent.width - 2 * x
        message: reader.failed ? qsTr("This post isn’t available.") : ""
        onRetried: reader.load()
    }

    Loader {
        anchors.fill: parent
        active: reader.loaded

        sourceComponent: PageColumn {
            inset: Theme.space20
            topPadding: Theme.space20

            NoticePostView {
                store: page.store
                entry: reader.entry
            }
        }
    }
}
