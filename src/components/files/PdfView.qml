import QtQuick
import QtQuick.Templates as T
import Vyn

/// The pages of a PDF, one below the other.
Item {
    id: view

    required property string file
    /// Shown if the file can't be displayed.
    required property Component instead

    PdfPages {
        id: pages

        file: view.file
    }

    Spinner {
        anchors.centerIn: parent
        visible: !pages.failed && list.count === 0
    }

    ListView {
        id: list

        anchors.fill: parent
        visible: !pages.failed
        clip: true
        spacing: Theme.space12
        boundsBehavior: Flickable.StopAtBounds
        model: pages.sizes
        Accessible.role: Accessible.List
        Accessible.name: qsTr("Pages")

        T.ScrollBar.vertical: ScrollBar {}

        delegate: Item {
            id: place

            required property int index
            required property size modelData

            width: list.width
            height: page.height

            Rectangle {
                anchors.fill: page
                color: "white"
                border.color: Theme.separator
            }

            PdfPage {
                id: page

                anchors.horizontalCenter: parent.horizontalCenter
                width: Math.round(Math.min(place.width - 2 * Theme.space12, 640))
                height: Math.round(width * place.modelData.height / place.modelData.width)
                document: pages
                number: place.index
                Accessible.role: Accessible.Graphic
                Accessible.name: qsTr("Page %1").arg(place.index + 1)
            }
        }
    }

    Loader {
        anchors.fill: parent
        active: pages.failed
        sourceComponent: view.instead
    }
}
