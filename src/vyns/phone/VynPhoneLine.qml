import QtQuick
import Vyn

/// An agent's phone number with its costs and remaining minutes, and buttons for requesting a call and for
/// releasing it.
Column {
    id: line

    required property VynPhoneModel model

    width: parent ? parent.width : implicitWidth
    spacing: Theme.space14

    DetailCard {
        shadow: false

        Item {
            width: parent.width
            height: 48

            SelectableText {
                anchors.verticalCenter: parent.verticalCenter
                width: parent.width - 36
                style: Label.Title3
                font.weight: Font.Medium
                text: line.model.number
            }

            VynCopyButton {
                anchors.right: parent.right
                anchors.rightMargin: -5
                anchors.verticalCenter: parent.verticalCenter
                value: line.model.copied
            }
        }

        Column {
            width: parent.width
            visible: line.model.ready && !line.model.carried
            topPadding: 12
            bottomPadding: 12
            spacing: 10

            Repeater {
                model: line.model.facts

                Item {
                    id: fact

                    required property string title
                    required property string value

                    width: parent ? parent.width : 0
                    height: name.height
                    Accessible.role: Accessible.StaticText
                    Accessible.name: title + " " + value

                    Label {
                        id: name

                        text: fact.title
                        Accessible.ignored: true
                    }

                    Label {
                        anchors.right: parent.right
                        color: Theme.secondary
                        text: fact.value
                        Accessible.ignored: true
                    }
                }
            }
        }

        Item {
            width: parent.width
            height: visible ? 52 : 0
            visible: !line.model.ready

            Label {
                anchors.verticalCenter: parent.verticalCenter
                color: Theme.secondary
                text: qsTr("Setting up…")
            }

            Button {
                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
                text: qsTr("Refresh")
                onClicked: line.model.phone.load()
            }
        }
    }

    Label {
        width: parent.width
        visible: text !== ""
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
        color: Theme.secondary
        text: {
            switch (line.model.calling) {
            case VynPhoneModel.Suspended:
                return qsTr("Calls are paused until the next payment succeeds.");
            case VynPhoneModel.Unavailable:
                return qsTr("Calling is unavailable.");
            default:
                return "";
            }
        }
    }

    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: line.model.calling === VynPhoneModel.Requested
        spacing: Theme.space6

        Icon {
            anchors.verticalCenter: parent.verticalCenter
            name: "checkmark"
            color: Theme.secondary
        }

        Label {
            anchors.verticalCenter: parent.verticalCenter
            color: Theme.secondary
            text: qsTr("Call requested")
        }
    }

    Button {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: line.model.calling === VynPhoneModel.Callable
        kind: Button.Main
        text: qsTr("Call me now")
        onClicked: line.model.call()
    }

    VynPhoneNote {
        visible: line.model.calling === VynPhoneModel.Unverified
    }

    DetailCard {
        visible: line.model.ready
        shadow: false

        DetailAction {
            destructive: true
            icon.name: "phone.down"
            text: line.model.carried ? qsTr("Disconnect number") : qsTr("Release number")
            onClicked: line.model.release()
        }
    }
}
