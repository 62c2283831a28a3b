import QtQuick
import Vyn

/// Lets the person drag a file out of the window by the item that shows it.
DragHandler {
    id: handler

    required property WindowFile file
    readonly property FileDrag drag: FileDrag {
        // The drop target has got the release of the button, so the handler has to be reset.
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
