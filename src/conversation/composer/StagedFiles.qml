import QtQuick
import Vyn

/// The files that are attached to the draft.
ListView {
    id: strip

    required property DraftAttachments attachments
    property int known: 0

    signal removed
    signal opened(index: int)

    implicitHeight: 44
    orientation: ListView.Horizontal
    spacing: Theme.space6
    clip: contentWidth > width
    boundsBehavior: Flickable.StopAtBounds
    model: attachments.files
    onCountChanged: {
        if (count > known)
            arrival.restart();
        known = count;
    }
    Accessible.role: Accessible.List
    Accessible.name: qsTr("Attachments")

    HorizontalWheel {
        flickable: strip
    }

    // Scroll to the newest file after the list has been laid out.
    Timer {
        id: arrival

        interval: 0
        onTriggered: strip.positionViewAtEnd()
    }

    delegate: StagedFile {
        required property int index
        required property var file

        onOpened: strip.opened(index)
        onEditWanted: strip.attachments.edit(file)
        onRemoved: {
            strip.removed();
            strip.attachments.remove(file); // Removing the last file deletes this list.
        }
    }
}
