import QtQuick
import Vyn

/// The bottom of a review, with a button to close it and those to decide.
Item {
    id: actions

    required property DecisionModel decision
    /// The title of the button that approves.
    required property string title
    /// Read by screen readers together with the button, because they skip short texts when they read a page.
    property string terms
    /// The person can approve.
    property bool ready: true
    /// Something else has to finish before the answer can be sent, for example a sign-in.
    property bool preparing: false
    readonly property bool working: preparing || decision.waiting
    readonly property bool answerable: !working && decision.current && decision.open
    readonly property var buttons: decision.approvals
    readonly property var options: answerable && !decision.pending ? buttons.map(button => button.id) : []

    signal closed
    signal approved

    implicitHeight: row.y + row.height + Theme.space16

    Separator {
        width: parent.width
    }

    SelectableText {
        id: failure

        x: Theme.space16
        y: Theme.space16
        width: parent.width - 2 * x
        height: text === "" ? 0 : contentHeight
        style: Label.Callout
        ink: Theme.red
        text: actions.decision.problem

        Announcement {
            text: failure.text
        }
    }

    Item {
        id: row

        x: Theme.space16
        y: failure.y + (failure.height > 0 ? failure.height + Theme.space8 : 0)
        width: parent.width - 2 * x
        height: 32

        Button {
            text: qsTr("Close")
            onClicked: actions.closed()
        }

        Row {
            anchors.right: parent.right
            anchors.verticalCenter: parent.verticalCenter
            spacing: Theme.space8

            Spinner {
                visible: actions.working
                Accessible.name: qsTr("Checking answer…")
            }

            Button {
                visible: actions.answerable && actions.decision.pending
                text: qsTr("Check saved answer")
                onClicked: actions.decision.recheck()
            }

            Button {
                visible: actions.options.includes("decline")
                text: qsTr("Decline")
                onClicked: actions.decision.approve("decline")
            }

            Button {
                visible: actions.options.includes("approve")
                enabled: actions.ready
                kind: Button.Accent
                text: actions.title
                Accessible.description: actions.terms
                onClicked: actions.approved()
            }
        }
    }
}
