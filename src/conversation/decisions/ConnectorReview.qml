import QtQuick
import Vyn

/// A sheet about the connector that an agent wants to use. It shows the connected account, or lets the person
/// sign in.
Sheet {
    id: sheet

    required property decisionTarget target
    readonly property ConnectorReviewModel decision: ConnectorReviewModel {
        target: sheet.target
    }
    readonly property bool current: decision.current

    implicitWidth: 440
    implicitHeight: 400
    padding: 0
    topPadding: 0
    // Return must not approve by accident.
    mainButton: null
    // The decision was made here or on another device.
    onCurrentChanged: current || close()

    contentItem: Item {
        PageColumn {
            width: parent.width
            height: foot.y
            inset: 22
            topPadding: 22
            bottomPadding: 22
            spacing: Theme.space14

            Item {
                width: parent.width
                height: 44
                visible: sheet.decision.provider !== ""

                ConnectorIcon {
                    id: badge

                    size: parent.height
                    provider: sheet.decision.provider
                }

                Label {
                    id: name

                    anchors.left: badge.right
                    anchors.leftMargin: Theme.space12
                    anchors.right: parent.right
                    anchors.verticalCenter: parent.verticalCenter
                    style: Label.Title2
                    elide: Text.ElideRight
                    text: sheet.decision.name
                    Accessible.role: Accessible.Heading
                }
            }

            Spinner {
                visible: sheet.decision.loading
            }

            Column {
                width: parent.width
                visible: !sheet.decision.loading && sheet.decision.failure !== ""
                spacing: Theme.space10

                IconNote {
                    width: parent.width
                    iconName: "exclamationmark.triangle"
                    text: sheet.decision.failure
                }

                Button {
                    text: qsTr("Retry")
                    onClicked: sheet.decision.retry()
                }
            }

            Column {
                width: parent.width
                visible: !sheet.decision.loading && sheet.decision.failure === ""
                spacing: Theme.space10

                SelectableText {
                    width: parent.width
                    visible: text !== ""
                    text: sheet.decision.account
                }

                IconNote {
                    width: parent.width
                    visible: sheet.decision.limited
                    iconName: "exclamationmark.circle"
                    ink: Theme.orange
                    text: qsTr("Limited access")
                }

                Row {
                    visible: sheet.decision.provider !== "" && !sheet.decision.connected
                    spacing: Theme.space10

                    // Another click starts again, because the page in the browser may have been closed.
                    Button {
                        text: qsTr("Connect")
                        onClicked: sheet.decision.signIn()
                    }

                    Spinner {
                        anchors.verticalCenter: parent.verticalCenter
                        visible: sheet.decision.connecting
                    }
                }
            }

            Separator {
                width: parent.width
            }

            Column {
                width: parent.width
                spacing: Theme.space6

                Repeater {
                    model: sheet.decision.details

                    SelectableText {
                        required property int index
                        required property string modelData

                        width: parent.width
                        font.weight: index === 0 ? Font.Medium : Font.Normal
                        ink: index === 0 ? Theme.ink : Theme.secondary
                        text: modelData
                    }
                }
            }
        }

        ReviewActions {
            id: foot

            anchors.bottom: parent.bottom
            width: parent.width
            decision: sheet.decision
            title: qsTr("Connect")
            ready: sheet.decision.provider !== ""
            // While the person is signing in, they can start again, because the page in the browser may have
            // been closed.
            preparing: sheet.decision.connecting && sheet.decision.connected
            onClosed: sheet.close()
            onApproved: sheet.decision.connectAndApprove()
        }
    }
}
