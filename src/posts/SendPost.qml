import QtQuick
import Vyn

/// Sends a post to a chat that the person chooses.
Sheet {
    id: sheet

    required property ChatStore store
    /// The id of the post.
    required property string post
    readonly property SavedPostModel model: SavedPostModel {
        store: sheet.store
        post: sheet.post
        onSent: sheet.close()
    }

    implicitWidth: 395
    implicitHeight: 450
    padding: 0
    topPadding: 0
    mainButton: form.mainButton

    contentItem: FocusScope {
        focus: true

        ForwardForm {
            id: form

            anchors.fill: parent
            focus: true
            store: sheet.store
            showsRecent: true
            actionTitle: qsTr("Send")
            error: sheet.model.restriction
            onAccepted: sheet.model.send(selected[0])
            onCancelled: sheet.close()

            Label {
                style: Label.Title2
                text: qsTr("Send to Chat")
                Accessible.role: Accessible.Heading
            }
        }
    }
}
