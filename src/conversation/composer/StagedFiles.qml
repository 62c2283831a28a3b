import QtQuick
import Vyn

/// The files that go with the message, in their order.
ListView {
    id: strip

    required property DraftAttachments attachments

    signal removed
    signal opened(index: int)

    implicitHeight: 44
    orientation: ListView.Horizontal
    spacing: Theme.space6
    clip: contentWidth > width
    boundsBehavior: Flickable.StopAtBounds
    model: attachments.files
    // What was added last is seen.
    onCountChanged: Qt.callLater(positionViewAtEnd)
    Accessible.role: Accessible.List
    Accessible.name: qsTr("Attachments")

    delegate: StagedFile {
        required property int index
        required property var file

        onOpened: strip.opened(index)
        onEditWanted: strip.attachments.edit(file)
        onRemoved: {
            strip.attachments.remove(file);
            strip.removed();
        }
    }
}
