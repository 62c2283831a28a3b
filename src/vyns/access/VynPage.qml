import QtQuick
import Vyn

/// Base for the pages about one of the user's agents.
DetailPage {
    id: page

    required property VynInfoModel info
    default property alias body: area.data

    endControls: Spinner {
        anchors.verticalCenter: parent.verticalCenter
        visible: page.info.busy
    }

    VynFailure {
        id: failure

        info: page.info
    }

    Item {
        id: area

        y: failure.height
        width: parent.width
        height: parent.height - y
    }
}
