import QtQuick
import Vyn

/// Lets the person add some of their newest photos and videos, in the order in which they select them.
Sheet {
    id: sheet

    signal chosen(files: var)

    implicitWidth: 580
    implicitHeight: 414
    padding: Theme.space20
    topPadding: Theme.space20
    mainButton: addButton

    RecentPhotosModel {
        id: model
    }

    contentItem: FocusScope {
        focus: true

        Label {
            anchors.verticalCenter: addButton.verticalCenter
            style: Label.Title3
            text: qsTr("Recent photos and videos")
            Accessible.role: Accessible.Heading
        }

        Button {
            anchors.right: addButton.left
            anchors.rightMargin: Theme.space8
            text: qsTr("Cancel")
            onClicked: sheet.reject()
        }

        Button {
            id: addButton

            anchors.right: parent.right
            kind: Button.Accent
            enabled: model.chosen.length > 0
            text: enabled ? qsTr("Add %1").arg(model.chosen.length) : qsTr("Add")
            onClicked: {
                sheet.chosen(model.chosen);
                sheet.accept();
            }
        }

        GridView {
            id: grid

            /// The person is using the keyboard.
            property bool keyed: false

            anchors.top: addButton.bottom
            anchors.topMargin: Theme.space16 - topMargin
            anchors.bottom: parent.bottom
            // Leave space for the focus ring, and for the gap after the last picture of a row.
            x: -leftMargin
            width: parent.width + leftMargin + Theme.space10
            leftMargin: 3
            topMargin: 3
            focus: true
            activeFocusOnTab: true
            keyNavigationEnabled: true
            cellWidth: 100 + Theme.space10
            cellHeight: 100 + Theme.space10
            clip: true
            boundsBehavior: Flickable.StopAtBounds
            model: model.photos
            Accessible.role: Accessible.List
            Accessible.name: qsTr("Recent photos and videos")
            Keys.onSpacePressed: currentItem?.toggled()
            Keys.onPressed: event => {
                keyed = true;
                event.accepted = false;
            }

            ScrollBar.vertical: ScrollBar {}

            delegate: RecentThumbnail {
                focused: grid.activeFocus && grid.keyed && GridView.isCurrentItem
                onToggled: {
                    grid.currentIndex = index;
                    model.toggle(path);
                }
            }
        }

        Spinner {
            anchors.centerIn: grid
            visible: model.loading
        }

        EmptyState {
            anchors.centerIn: grid
            visible: !model.loading && model.photos.count === 0
            icon: "photo"
            title: qsTr("No recent photos or videos")
        }
    }
}
