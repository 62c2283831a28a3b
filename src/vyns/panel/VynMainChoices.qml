import QtQuick
import Vyn

/// The page for choosing another main agent.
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

    PopupFactory {
        id: question

        MainVynQuestion {
            info: page.info
        }
    }
}
