import QtQuick
import Vyn

/// The pages that the cards of decisions open: the confirmation of an answer, and the reviews.
Item {
    id: pages

    signal closed

    /// Asks the person to confirm the answer `option`. If it is empty, opens the review instead.
    function open(target: decisionTarget, option: string) {
        if (option !== "")
            question.createObject(pages, { target: target, option: option }).open();
        else
            review.createObject(pages, { view: target.asksForConnector ? "ConnectorReview" : "EmailReview", values: { target: target } }).begin();
    }

    Component {
        id: question

        Confirmation {
            id: confirmation

            required property decisionTarget target
            required property string option
            readonly property DecisionModel decision: DecisionModel {
                target: confirmation.target
            }

            readonly property bool answerable: decision.current && decision.open
            readonly property var buttons: decision.approvals
            readonly property var button: buttons.find(button => button.id === option) ?? null

            title: qsTr("Confirm your decision")
            text: button?.question ?? ""
            action: button?.title ?? ""
            // The decision was made on another device, or has expired.
            onAnswerableChanged: answerable || close()
            onAccepted: decision.approve(option)
            onClosed: {
                destroy();
                pages.closed();
            }
        }
    }

    Component {
        id: review

        LazySheet {
            onClosed: pages.closed()
        }
    }
}
