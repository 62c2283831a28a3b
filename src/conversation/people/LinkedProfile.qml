import QtQuick
import Vyn

/// Shown while the profile behind a link is being loaded. Afterwards, the profile card replaces it.
Popover {
    id: page

    required property LinkedProfileModel linked

    /// Emitted to show the profile at the same place.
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
