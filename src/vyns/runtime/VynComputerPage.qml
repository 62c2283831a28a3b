import QtQuick
import Vyn

/// The page about the computer on which an agent runs.
VynPage {
    id: page

    required property ChatStore store

    title: qsTr("Computer")

    VynComputerPageModel {
        id: model

        store: page.store
        vyn: page.info.vyn
    }

    PageColumn {
        anchors.fill: parent
        inset: Theme.space16
        topPadding: inset

        Loader {
            width: parent.width
            active: model.computer !== null

            sourceComponent: VynComputerCard {
                computer: model.computer
            }
        }
    }
}
