import QtQuick
import Vyn

/// A sheet that shows the complete mail that an agent asks to send.
Sheet {
    id: sheet

    required property decisionTarget target
    readonly property EmailReviewModel decision: EmailReviewModel {
        target: sheet.target
    }
    /// An `EmailDraft`.
    readonly property var mail: decision.mail
    readonly property bool current: decision.current
    readonly property var addresses: decision.header
    readonly property string terms: addresses.map(line => line.title + ": " + line.value).join(", ")

    implicitWidth: 500
    implicitHeight: 440
    padding: 0
    topPadding: 0
    // Return must not send the mail by accident.
    mainButton: null
    // The decision was made here or on another device.
    onCurrentChanged: current || close()

    component Text: SelectableText {
        width: parent.width
        visible: text !== ""
    }

    contentItem: Item {
        PageColumn {
            width: parent.width
            height: foot.y
            inset: 22
            topPadding: 22
            bottomPadding: 22
            spacing: Theme.space14

            Text {
                style: Label.Title2
                text: sheet.mail.subject ?? ""
                Accessible.role: Accessible.Heading
            }

            Column {
                id: header

                /// The width of the widest title.
                property real titles: 0

                width: parent.width
                spacing: Theme.space6

                Repeater {
                    model: sheet.decision.header

                    Item {
                        id: line

                        required property var modelData

                        width: header.width
                        height: value.height

                        Label {
                            color: Theme.secondary
                            text: line.modelData.title
                            Component.onCompleted: header.titles = Math.max(header.titles, implicitWidth)
                        }

                        SelectableText {
                            id: value

                            x: header.titles + Theme.space14
                            width: parent.width - x
                            text: line.modelData.value
                            Accessible.name: line.modelData.title + ": " + text
                        }
                    }
                }
            }

            Separator {
                width: parent.width
            }

            MessageText {
                widest: parent.width
                text: sheet.decision.body
            }

            Repeater {
                model: sheet.mail.attachments ?? []

                IconNote {
                    required property string modelData

                    width: parent.width
                    iconName: "paperclip"
                    ink: Theme.ink
                    text: modelData
                }
            }

            Text {
                ink: Theme.secondary
                text: sheet.mail.footer ?? ""
            }

            Separator {
                width: parent.width
            }

            Text {
                ink: Theme.secondary
                text: sheet.mail.context ?? ""
            }

            Text {
                font.weight: Font.Medium
                text: sheet.decision.heading
            }

            Text {
                ink: Theme.secondary
                text: sheet.mail.futureAccess ?? ""
            }
        }

        ReviewActions {
            id: foot

            anchors.bottom: parent.bottom
            width: parent.width
            decision: sheet.decision
            title: qsTr("Send")
            terms: sheet.terms
            onClosed: sheet.close()
            onApproved: sheet.decision.approve("approve")
        }
    }
}
