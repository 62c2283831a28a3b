import QtQuick
import Vyn

/// Where one of the user's agents runs.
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
