import QtQuick
import Vyn

/// Shows where a person is at the moment, on a map that can be moved.
Sheet {
    id: sheet

    required property Conversation conversation
    required property string user
    required property string name
    /// The share that a message belongs to, or empty for the person's current one.
    property string share

    implicitWidth: 460
    implicitHeight: 360
    padding: 0
    topPadding: 0
    mainButton: null

    LiveLocationViewer {
        id: followed

        conversation: sheet.conversation
        user: sheet.user
        share: sheet.share
    }

    contentItem: FocusScope {
        focus: true

        Item {
            id: header

            width: parent.width
            height: 60

            Label {
                id: who

                x: 14
                anchors.verticalCenter: parent.verticalCenter
                width: Math.min(implicitWidth, done.x - x - (state.visible ? state.width + 20 : 10))
                style: Label.Headline
                elide: Text.ElideRight
                text: sheet.name
                Accessible.role: Accessible.Heading
            }

            Label {
                id: state

                anchors.left: who.right
                anchors.leftMargin: 10
                anchors.verticalCenter: parent.verticalCenter
                visible: followed.state === LiveLocationViewer.Active
                color: Theme.secondary
                text: followed.approximate ? qsTr("Approximate") + "  " + followed.time : followed.time
            }

            Button {
                id: done

                anchors.right: parent.right
                anchors.rightMargin: 14
                anchors.verticalCenter: parent.verticalCenter
                focus: true
                text: qsTr("Done")
                onClicked: sheet.close()
            }

            Separator {
                anchors.bottom: parent.bottom
                width: parent.width
            }
        }

        Item {
            anchors.top: header.bottom
            anchors.bottom: parent.bottom
            width: parent.width

            Spinner {
                anchors.centerIn: parent
                visible: followed.state === LiveLocationViewer.Loading
            }

            EmptyState {
                anchors.centerIn: parent
                visible: followed.state === LiveLocationViewer.Ended
                icon: "location.slash"
                title: followed.share === "" ? qsTr("No live location") : qsTr("Location sharing ended")
            }

            Column {
                anchors.centerIn: parent
                visible: followed.state === LiveLocationViewer.Unavailable
                spacing: Theme.space12

                Label {
                    anchors.horizontalCenter: parent.horizontalCenter
                    color: Theme.secondary
                    text: qsTr("Location unavailable")
                }

                Button {
                    anchors.horizontalCenter: parent.horizontalCenter
                    text: qsTr("Retry")
                    onClicked: followed.refresh()
                }
            }

            Loader {
                anchors.fill: parent
                // Don't cover the edge of the sheet.
                anchors.leftMargin: 1
                anchors.rightMargin: 1
                anchors.bottomMargin: 1
                active: followed.state === LiveLocationViewer.Active

                sourceComponent: SharedLocationMap {
                    viewer: followed
                    name: sheet.name
                }
            }
        }
    }
}
