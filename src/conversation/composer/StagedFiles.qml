import QtQuick
import Vyn

/// The files that go with the message, in their order.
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

    SidewaysWheel {
        flickable: strip
    }

    // What was added last is seen, once it has its place.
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
            strip.attachments.remove(file); // The strip goes with the last one.
        }
    }
}
