import QtQuick
import Vyn

/// Which other agent becomes the user's main one.
VynPage {
    id: page

    required property ChatStore store

    title: qsTr("Change Main Vyn")

    Connections {
        target: page.info

        function onMainChanged() {
            page.back();
        }
    }

    VynDirectory {
        anchors.fill: parent
        info: page.info
        choosing: true
        onChosen: vyn => question.make(page, { vyn: vyn }).open()
    }

    Once {
        id: question

        MainVynQuestion {
            info: page.info
        }
    }
}
