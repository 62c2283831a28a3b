import QtQuick
import Vyn

/// A banner about a request to create a group whose result isn't known. The request can be sent again.
Rectangle {
    id: banner

    required property ChatStore store
    readonly property alias pending: group.pending

    signal retried
    signal failed(string problem)

    implicitHeight: lines.height + 2 * Theme.space12
    enabled: !group.working
    radius: Theme.menuRadius
    color: Theme.quaternary
    Accessible.role: Accessible.Grouping
    Accessible.name: title.text

    GroupRetryModel {
        id: group

        store: banner.store
        onRetried: banner.retried()
        onFailed: problem => banner.failed(problem)
    }

    Column {
        id: lines

        anchors.verticalCenter: parent.verticalCenter
        x: Theme.space12
        width: buttons.x - x - Theme.space10

        Label {
            id: title

            width: parent.width
            style: Label.Callout
            font.weight: Font.Medium
            elide: Text.ElideRight
            text: qsTr("Group creation unconfirmed")
        }

        Label {
            width: parent.width
            style: Label.Callout
            color: Theme.secondary
            elide: Text.ElideRight
            text: group.readable ? group.title : qsTr("Couldn’t read the saved request.")
            Tooltip.text: group.names
        }
    }

    Row {
        id: buttons

        anchors.right: parent.right
        anchors.rightMargin: Theme.space12
        anchors.verticalCenter: parent.verticalCenter
        spacing: Theme.space6

        Button {
            height: 28
            text: qsTr("Discard")
            onClicked: question.make(banner).open()
        }

        Button {
            height: 28
            text: qsTr("Retry")
            onClicked: group.retry()
        }
    }

    PopupFactory {
        id: question

        Confirmation {
            title: qsTr("Discard this request?")
            text: qsTr("If the group was created, it will stay in Chats.")
            action: qsTr("Discard")
            destructive: true
            onAccepted: group.discard()
        }
    }
}
