import QtQuick
import Vyn

/// A decision that can be answered on its card. If that needs more space, the card opens one of
/// `DecisionPages`.
ChatDecisionCardView {
    id: card

    required property decisionTarget target

    /// Emitted to open one of `DecisionPages`.
    signal pageWanted(string option)

    decision: DecisionCardModel {
        target: card.target
    }

    SelectableText {
        width: parent.width
        height: visible ? contentHeight : 0
        visible: text !== "" && card.decision.outcome === ""
        style: Label.Callout
        ink: Theme.red
        text: card.decision.error

        Announcement {
            text: card.decision.problem
        }
    }

    Loader {
        width: parent.width
        height: item?.implicitHeight ?? 0
        // In the order of DecisionCardModel.Action.
        sourceComponent: [null, waitLine, recheckButton, reviewButton, approvalButtons, replyForm, optionList][card.decision.action]
    }

    Component {
        id: waitLine

        Item {
            implicitHeight: 20

            Spinner {
                id: spinner

                anchors.verticalCenter: parent.verticalCenter
            }

            Label {
                anchors.left: spinner.right
                anchors.leftMargin: Theme.space8
                anchors.verticalCenter: parent.verticalCenter
                style: Label.Callout
                color: Theme.secondary
                text: qsTr("Checking answer…")
            }
        }
    }

    Component {
        id: recheckButton

        Item {
            implicitHeight: check.height

            Button {
                id: check

                text: qsTr("Check saved answer")
                onClicked: card.decision.recheck()
            }
        }
    }

    Component {
        id: reviewButton

        Item {
            implicitHeight: review.height

            Button {
                id: review

                text: qsTr("Review")
                onClicked: card.pageWanted("")
            }
        }
    }

    Component {
        id: approvalButtons

        ChatApprovalButtons {
            options: card.decision.approvals
            onChosen: option => card.pageWanted(option)
        }
    }

    Component {
        id: replyForm

        DecisionReplyForm {
            decision: card.decision
        }
    }

    Component {
        id: optionList

        BoxLayout {
            spacing: Theme.space4

            Repeater {
                model: card.decision.options

                Label {
                    required property var modelData

                    width: parent.width
                    wrapMode: Text.Wrap
                    text: modelData.label
                }
            }
        }
    }
}
