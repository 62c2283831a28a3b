import QtQuick
import Vyn

/// Lets a file be dragged out of the window by the item that shows it.
DragHandler {
    id: handler

    required property WindowFile file
    readonly property FileDrag drag: FileDrag {
        // The button's release went to whom the file was dropped on.
        onEnded: {
            handler.enabled = false;
            handler.enabled = true;
        }
        onMissed: note.createObject(handler.parent).open()
    }
    readonly property Component note: Component {
        Alert {
            title: qsTr("File still loading")
            text: qsTr("It wasn’t ready in time. Drag it again in a moment.")
            onClosed: destroy()
        }
    }

    target: null
    acceptedButtons: Qt.LeftButton
    Component.onCompleted: drag.keepToLeftButton(parent)
    onActiveChanged: {
        if (active)
            drag.begin(file, parent);
    }
}
