import QtQuick
import Vyn

/// Waits for the person to whose profile a link leads, and gives way to their card.
Popover {
    id: page

    required property LinkedProfileModel linked

    /// To be shown in the same place.
    signal found(Item place)

    padding: Theme.space8
    contentWidth: linked.loading.failed ? 260 : 240

    contentItem: Item {
        implicitHeight: page.linked.loading.failed ? failure.implicitHeight : 120

        Spinner {
            anchors.centerIn: parent
            visible: !page.linked.loading.failed
        }

        FailureRow {
            id: failure

            message: page.linked.loading.failed ? qsTr("Couldn’t load profile.") : ""
            onRetried: page.linked.load()
        }
    }

    Connections {
        target: page.linked

        function onFound() {
            const place = page.control;
            page.close();
            page.found(place);
        }
    }
}
