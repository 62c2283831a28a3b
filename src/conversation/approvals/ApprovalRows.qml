import QtQuick
import Vyn

/// The pending or the past approvals of one agent.
Column {
    id: list

    required property ChatStore store
    required property string agent
    required property bool history

    signal jumped

    spacing: Theme.space10

    ApprovalRowsModel {
        id: model

        store: list.store
        agent: list.agent
        history: list.history
        windowActive: list.Window.active
    }

    Repeater {
        model: model.rows

        Clickable {
            id: entry

            required property approvalRecord record

            width: list.width
            implicitHeight: lines.height + 2 * Theme.space12
            text: record.heading
            Accessible.description: record.outcome === "" ? record.time : record.outcome + ", " + record.time
            opacity: down ? Theme.pressedOpacity : 1
            onClicked: review.make(list, { record: record }).open()

            background: Surface {
                FocusRing {
                    around: parent.radius
                    visible: entry.visualFocus
                }
            }

            contentItem: Item {
                Column {
                    id: lines

                    x: Theme.cardInset
                    y: Theme.space12
                    width: parent.width - 2 * x
                    spacing: 5

                    Label {
                        width: parent.width
                        font.weight: Font.Medium
                        wrapMode: Text.Wrap
                        text: entry.record.heading
                        Accessible.ignored: true
                    }

                    IconNote {
                        width: parent.width
                        visible: text !== ""
                        iconName: entry.record.outcomeIcon
                        text: entry.record.outcome
                        Accessible.ignored: true
                    }

                    Label {
                        width: parent.width
                        visible: text !== ""
                        style: Label.Caption
                        color: Theme.secondary
                        text: entry.record.time
                        Accessible.ignored: true
                    }
                }
            }
        }
    }

    Spinner {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: model.loading
    }

    Button {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: !model.loading && (model.failed || model.more)
        text: model.failed ? qsTr("Retry") : qsTr("Show more")
        onClicked: model.load(!model.failed)
    }

    Label {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: !model.loading && !model.failed && !model.more && model.rows.count === 0
        color: Theme.secondary
        text: list.history ? qsTr("No past approvals") : qsTr("No pending approvals")
    }

    PopupFactory {
        id: review

        SavedApproval {
            store: list.store
            onJumped: list.jumped()
        }
    }
}
