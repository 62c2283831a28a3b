import QtQuick
import Vyn

/// The window of an artifact: its page, and below it a note about what the page may do, or a question before
/// it sends something.
AppWindow {
    id: window

    required property ArtifactViewer viewer
    /// Has to be deleted after the window.
    readonly property QtObject display: page.display

    title: viewer.title
    minimumContentSize: Qt.size(360, 320)
    size: Qt.size(760, 560)
    onActiveChanged: {
        if (active && viewer.loaded)
            viewer.checkForUpdate();
    }

    DragArea {
        id: strip

        width: parent.width
        height: 28

        Label {
            anchors.centerIn: parent
            width: Math.min(implicitWidth, parent.width - 2 * 64)
            font.weight: Font.DemiBold
            elide: Text.ElideRight
            text: window.title
        }
    }

    Item {
        id: bar

        readonly property bool several: window.viewer.choices.length > 1

        y: strip.height
        width: parent.width
        height: visible ? 48 : 0
        visible: !window.viewer.invalidated && (several || window.viewer.hasUpdate)
        enabled: !window.viewer.sending

        PopupButton {
            x: Theme.space10
            y: Theme.space10
            visible: bar.several
            text: label
            label: qsTr("In this chat")
            titles: window.viewer.choices
            currentIndex: window.viewer.choice
            onActivated: index => window.viewer.choose(index)
        }

        Button {
            anchors.right: parent.right
            anchors.rightMargin: Theme.space10
            y: Theme.space10
            implicitHeight: 28
            visible: window.viewer.hasUpdate
            text: qsTr("Load Update")
            onClicked: window.viewer.reload()
        }
    }

    Separator {
        id: line

        anchors.top: bar.bottom
        width: parent.width
    }

    ArtifactPage {
        id: page

        anchors.top: line.bottom
        anchors.bottom: foot.top
        width: parent.width
        focus: true
        viewer: window.viewer
    }

    Spinner {
        anchors.centerIn: page
        visible: !page.shown && window.viewer.error === ""
        size: 24
    }

    Column {
        anchors.centerIn: page
        width: page.width - 2 * Theme.space24
        spacing: Theme.space12
        visible: !window.viewer.loaded && window.viewer.error !== ""

        OutcomeText {
            width: parent.width
            color: Theme.secondary
            horizontalAlignment: Text.AlignHCenter
            text: window.viewer.error
        }

        Button {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: !window.viewer.invalidated
            text: qsTr("Retry")
            onClicked: window.viewer.reload()
        }
    }

    Loader {
        id: foot

        anchors.bottom: parent.bottom
        width: parent.width
        height: item?.implicitHeight ?? 0
        sourceComponent: !window.viewer.loaded ? null : window.viewer.reviewing ? review : note
    }

    Component {
        id: note

        Item {
            implicitHeight: words.height + 2 * Theme.space10

            Separator {
                width: parent.width
            }

            Label {
                id: words

                x: Theme.space10
                y: Theme.space10
                width: parent.width - 2 * x
                style: Label.Caption
                color: Theme.secondary
                wrapMode: Text.Wrap
                text: qsTr("This page runs code from a Vyn. Submissions are visible to everyone in this chat.")
            }
        }
    }

    Component {
        id: review

        ArtifactReview {
            viewer: window.viewer
        }
    }
}
